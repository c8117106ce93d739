import { useAction } from '@/core/page/useAction'
import { toastSuccess } from '@/platform/dialogs'

/** One decision at a time; when it is made, says so and reads anew what it has changed. */
export function useConsoleAction(reload: () => Promise<void>, fallback = '操作失败') {
  const { busy, run } = useAction()

  async function work(send: () => Promise<unknown>, done: string) {
    await send()
    void toastSuccess(done)
    await reload()
  }

  return {
    busy,
    decide: (key: string, send: () => Promise<unknown>, done: string) =>
      run(() => work(send, done), { key, fallback }),
  }
}
