import { needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { readBody, readText, readWords } from '@server/base/readBody'
import { readPictures } from '@server/core/uploads'
import { findOwnOrder } from '@server/orders/orders'
import { sendParcel } from '@server/orders/parcels'
import { type Context, Hono } from 'hono'
import type { RawAfterSale } from '@/orders/afterSales/afterSale'
import { evidenceMarker, longestReason, mostEvidence } from '@/orders/afterSales/reasonText'
import { pricePerPiece } from '@/orders/serverOrder'
import { type AfterSale, afterSaleTypes } from './afterSale'
import { afterSales, cancelAfterSale, openAfterSale, orderOf, registerWaybill } from './afterSales'

/** The amount is always the order's. Pictures travel at the end of the reason, and the note as a JSON text. */
export function describeAfterSale(c: Context, sale: AfterSale): RawAfterSale {
  const { id, orderId, type, status, reason, images, note, createdAt, updatedAt } = sale
  const order = orderOf(sale)
  const { targetId, title, cover, quantity, payAmount: amount, createdAt: orderedAt } = order
  const evidence = images.map((image) => new URL(image, c.req.url).href).join(' ')
  return {
    id,
    orderId,
    type,
    status,
    amount,
    reason: evidence ? reason + evidenceMarker + evidence : reason,
    logistics: JSON.stringify(note),
    product: { id: targetId, title, cover, price: pricePerPiece(order) },
    order: { amount, quantity, createdAt: orderedAt },
    createdAt,
    updatedAt,
  }
}

function findOwn(c: Context): AfterSale {
  const user = needUser(c)
  const sale = afterSales.records.find(({ id }) => id === c.req.param('id'))
  if (!sale) throw new Refusal('售后单不存在', 404, 404)
  if (sale.userId !== user.id) throw new Refusal('只能查看自己的售后单', 403, 403)
  return sale
}

export const routes = new Hono()

routes.post('/shop/orders/:id/after-sale', async (c) => {
  const order = sendParcel(findOwnOrder(needUser(c).id, c.req.param('id')))
  const body = await readBody(c)
  const type = afterSaleTypes.find((one) => one === body.type)
  if (!type) throw new Refusal('请选择售后类型')
  const images = readPictures(body.images, '凭证图片', mostEvidence)
  const typed = readText(body.reason).replaceAll(evidenceMarker.trim(), '') // what follows it would pass for a picture
  const reason = readWords(typed, '申请原因', longestReason)
  return c.json(success(describeAfterSale(c, openAfterSale(order, { type, reason, images }))))
})

routes.get('/shop/after-sales', (c) => {
  const { id } = needUser(c)
  const orderId = c.req.query('orderId')
  const mine = afterSales.records.filter(
    (sale) => sale.userId === id && (!orderId || sale.orderId === orderId),
  )
  const { items, ...pagination } = cutPage(c, mine.reverse())
  return c.json({ ...success(items.map((sale) => describeAfterSale(c, sale))), pagination })
})

routes.get('/shop/after-sales/:id', (c) => c.json(success(describeAfterSale(c, findOwn(c)))))

routes.put('/shop/after-sales/:id/cancel', (c) => {
  cancelAfterSale(findOwn(c))
  return c.json(success())
})

routes.put('/shop/after-sales/:id/return-logistics', async (c) => {
  const sale = findOwn(c)
  const body = await readBody(c)
  const company = readWords(body.company, '快递公司', 50)
  const logisticsNo = readText(body.logisticsNo)
  if (logisticsNo.length < 4 || logisticsNo.length > 80) throw new Refusal('请填写正确的退货运单号')
  registerWaybill(sale, company, logisticsNo)
  return c.json(success())
})
