import { Refusal, success } from '@server/base/answers'
import { toBeijingTime } from '@server/base/beijingTime'
import { notify } from '@server/base/notify'
import { needRequestId, readBody, readText, readWords } from '@server/base/readBody'
import { keep, newestFirst } from '@server/base/records'
import { answerPage } from '@server/business/merchant/office/answerPage'
import { noteAudit } from '@server/business/merchant/office/audit'
import { needShop, type Seat } from '@server/business/merchant/office/shops'
import { describeShopOrder } from '@server/business/merchant/orders/shopOrders'
import type { AfterSale } from '@server/orders/afterSales/afterSale'
import { describeAfterSale } from '@server/orders/afterSales/afterSaleRoutes'
import {
  approveAfterSale,
  completeAfterSale,
  inspectReturn,
  listAfterSalesOf,
  orderOf,
  rejectAfterSale,
} from '@server/orders/afterSales/afterSales'
import { Hono } from 'hono'
import { shortestReturnAddress } from '@/business/merchant/afterSales/afterSale'
import { maskPhone } from '@/core/format'
import './pastCases'

/** What was decided under each request id. */
const inspections = keep(() => new Map<string, boolean>())

function needCase({ shop }: Seat, id: string): AfterSale {
  const sale = listAfterSalesOf(shop.id).find((one) => one.id === id)
  if (!sale) throw new Refusal('售后单不存在', 404, 404)
  return sale
}

/** Writes a step into the shop's log, and tells the buyer of it. */
function record(seat: Seat, sale: AfterSale, step: string): void {
  const { title } = orderOf(sale)
  noteAudit(seat, step, `${title} · ${sale.id}`)
  const content = `「${title}」：${seat.shop.shopName}已${step}。`
  notify(sale.userId, {
    type: 'REFUND',
    title: '售后有新进展',
    content,
    targetType: 'AFTER_SALE',
    targetId: sale.id,
  })
}

/** Takes the step, and answers what it is called. */
function decide(sale: AfterSale, { action, remark }: Record<string, unknown>): string {
  switch (action) {
    case 'approve':
      if (sale.type === 'refund_with_return' && readText(remark).length < shortestReturnAddress)
        throw new Refusal('请填写完整退货地址')
      approveAfterSale(sale, readText(remark))
      return '同意售后申请'
    case 'reject':
      rejectAfterSale(sale, readWords(remark, '拒绝原因', 500))
      return '拒绝售后申请'
    case 'complete':
      completeAfterSale(sale)
      return '确认售后完成'
    default:
      throw new Refusal('未知的处理方式')
  }
}

/** An exchange says in its reason where the goods are picked up. A shop reads as little of it as on the order. */
const maskPickup = (reason: string) =>
  reason.replace(
    /(取件地址：.)\S* (\d+) ([^；]{0,12})[^；]*/,
    (_, name, phone, region) => `${name}** ${maskPhone(phone)} ${region}****`,
  )

export const routes = new Hono()

routes.get('/merchant-backend/after-sales', (c) => {
  const { type, status } = c.req.query()
  const found = listAfterSalesOf(needShop(c).shop.id)
    .filter((sale) => (!type || sale.type === type) && (!status || sale.status === status))
    .sort(newestFirst)
  return answerPage(c, found, (sale) => {
    const { reason, ...told } = describeAfterSale(c, sale)
    return {
      ...told,
      reason: maskPickup(reason ?? ''),
      order: describeShopOrder(orderOf(sale)),
      createdAt: toBeijingTime(sale.createdAt),
      updatedAt: toBeijingTime(sale.updatedAt),
    }
  })
})

routes.put('/merchant-backend/after-sales/:id/process', async (c) => {
  const seat = needShop(c)
  const sale = needCase(seat, c.req.param('id'))
  record(seat, sale, decide(sale, await readBody(c)))
  return c.json(success())
})

routes.post('/merchant-backend/after-sales/:id/return-inspection', async (c) => {
  const seat = needShop(c)
  const sale = needCase(seat, c.req.param('id'))
  const body = await readBody(c)
  const { accepted } = body
  if (typeof accepted !== 'boolean') throw new Refusal('请选择验收结论')
  const key = `${sale.id}:${needRequestId(body)}`
  const decided = inspections.records.get(key)
  if (decided === accepted) return c.json(success())
  if (decided !== undefined) throw new Refusal(`该退货已记为验收${decided ? '合格' : '不合格'}`)
  inspectReturn(sale, accepted, readWords(body.remark, '验收说明', 500))
  inspections.records.set(key, accepted)
  record(seat, sale, accepted ? '验收退货并退款' : '记录退货验收不合格')
  return c.json(success())
})
