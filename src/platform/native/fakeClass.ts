import type { NativeClass } from './extensions'

/** Answers as a native class does: through the callback, later, and with JSON text. */
export function fakeNativeClass<Actions extends object>(actions: Actions): NativeClass {
  return {
    async dispatch(action, argumentsJson, callback) {
      const run = actions[action as keyof Actions] as (values: unknown) => unknown
      try {
        const value = await run.call(actions, JSON.parse(argumentsJson))
        callback.onResult(JSON.stringify({ ok: true, value }))
      } catch (error) {
        callback.onResult(JSON.stringify({ ok: false, message: (error as Error).message }))
      }
    },
  }
}

/** What a fake's class must answer: the action table, with results that may come at once or later. */
export type FakeActions<Table extends { [Action in keyof Table]: [unknown, unknown] }> = {
  [Action in keyof Table]: (
    values: NonNullable<Table[Action][0]>,
  ) => Table[Action][1] | Promise<Table[Action][1]>
}
