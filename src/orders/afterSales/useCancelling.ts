import { useAction } from '@/core/page/useAction'
import { afterSaleApi } from '@/orders/afterSaleApi'
import { confirm } from '@/platform/dialogs'

/** Asks, cancels, and reads anew either way: a refusal means that the shop has answered meanwhile. */
export function useCancelling(message: string, readAnew: () => unknown) {
  const { busy, run } = useAction()

  async function cancel(id: string): Promise<void> {
    if (busy.value) return
    const question = { title: '确认取消售后？', message, confirmText: '确认取消', cancelText: '再想想' }
    if (!(await confirm({ ...question, isDangerous: true }))) return
    await run(() => afterSaleApi.cancelAfterSale(id).finally(readAnew), {
      done: '已取消',
      fallback: '取消失败',
      key: id,
    })
  }

  return { busy, cancel }
}
