import { useAction } from '@/core/page/useAction'
import { toastSuccess } from '@/platform/dialogs'

/** One decision at a time. What it may have changed is read anew, however it ended. */
export function useConsoleAction(reload: () => Promise<void>, fallback = '操作失败') {
  const { busy, run } = useAction()

  return {
    busy,
    decide: (key: string, send: () => Promise<unknown>, done: string) =>
      run(() => send().then(() => void toastSuccess(done)), {
        key,
        fallback,
        reload: () => void reload(), // not waited for, so that a form that could not be sent can be closed
      }),
  }
}
