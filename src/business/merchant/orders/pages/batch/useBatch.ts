import { computed, watch } from 'vue'
import { listMerchantOrders, shipBatch } from '@/business/merchant/orders/orderApi'
import type { BatchShipResult } from '@/business/merchant/orders/shipment'
import { useAction } from '@/core/page/useAction'
import { usePageContent } from '@/core/page/usePageContent'
import { useStoredForm } from '@/core/page/useStoredForm'
import { alert, confirm, toast, toastSuccess } from '@/platform/dialogs'

function tellOutcome({ items, successCount, failedCount }: BatchShipResult) {
  const failures = items
    .filter(({ success }) => !success)
    .map(({ orderId, message }) => `${orderId.slice(-8)}：${message || '处理失败'}`)
  if (!failures.length) return toastSuccess(`已发货 ${successCount} 件`)
  const title = `成功 ${successCount} 件，失败 ${failedCount} 件`
  return alert({ title, message: failures.slice(0, 5).join('\n'), confirmText: '继续处理' })
}

/** The parcels that wait, and the batch that is being put together of them. Typed waybills outlive a reload. */
export function useBatch() {
  const parcels = usePageContent(
    async () => (await listMerchantOrders({ status: 'PAID', pageSize: 50 })).items,
    undefined,
    { needsAccount: true, keepOnFailure: true },
  )
  const batch = useStoredForm('draft:merchant-batch', {
    carrier: '',
    selection: [] as string[],
    waybills: {} as Partial<Record<string, string>>,
  })
  const { busy, run } = useAction()

  watch(
    () => parcels.value,
    (listed) => {
      if (!listed) return
      const isListed = (id: string) => listed.some((parcel) => parcel.id === id)
      batch.selection = batch.selection.filter(isListed)
      batch.waybills = Object.fromEntries(Object.entries(batch.waybills).filter(([id]) => isListed(id)))
    },
    { flush: 'sync' },
  )

  const waybillOf = (id: string) => batch.waybills[id]?.trim() ?? ''
  const readyCount = computed(() => batch.selection.filter(waybillOf).length)
  const obstacle = computed(() => {
    if (!batch.selection.length) return '请先勾选要发货的订单'
    if (!batch.carrier) return '请选择本批承运商'
    return readyCount.value < batch.selection.length ? '请补全已选订单的运单号' : ''
  })

  function select(id: string, isSelected: boolean) {
    if (!isSelected) batch.selection = batch.selection.filter((one) => one !== id)
    else if (!batch.selection.includes(id)) batch.selection.push(id)
  }

  async function send() {
    const result = await shipBatch(
      batch.selection.map((orderId) => ({ orderId, company: batch.carrier, trackingNo: waybillOf(orderId) })),
    )
    // Before the reload, which then drops an order that has failed because it no longer waits.
    batch.selection = result.items.filter(({ success }) => !success).map(({ orderId }) => orderId)
    void tellOutcome(result)
  }

  async function askAndSend() {
    if (obstacle.value) return void toast(obstacle.value)
    const isSure = await confirm({
      title: `确认发货 ${batch.selection.length} 件`,
      message: `承运商：${batch.carrier}\n提交后买家将看到物流信息，请再次核对运单号。`,
      confirmText: '确认发货',
    })
    if (isSure) await run(send, { fallback: '批量发货失败', reload: parcels.load })
  }

  /** A second tap must not queue a second question, which would send what is left of the batch. */
  const asking = useAction()
  const submit = () => asking.run(askAndSend)

  return { parcels, batch, busy, readyCount, obstacle, waybillOf, select, submit }
}
