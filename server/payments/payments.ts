import { findAccount, needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { later } from '@server/base/later'
import { book } from '@server/base/ledger'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { readBody, readText, readWhole } from '@server/base/readBody'
import { keep } from '@server/base/records'
import type { Order } from '@server/orders/order'
import { assertPayable, channels, findOwnOrder, markPaid, orders } from '@server/orders/orders'
import { Hono } from 'hono'
import { addCoins, coinRate, coinTiers } from './coins'

type Channel = 'WECHAT' | 'HUIFU'

/** A payment that somebody has begun at WeChat or Alipay; `cashier.ts` plays these. */
export interface ChannelPayment {
  ticket: string
  channel: Channel
  /** The order, or the recharge, that is paid. */
  refId: string
  state: 'WAITING' | 'CHARGED' | 'REFUSED'
}

interface Recharge {
  orderNo: string
  userId: string
  amountCoin: number
  amountRmb: number
  status: 'PENDING' | 'PAID' | 'FAILED'
}

export const channelPayments = keep((): ChannelPayment[] => [])
export const miniProgram = keep(() => ({ enabled: true, available: true }))
const recharges = keep((): Recharge[] => [])

/** What is being paid: the amount in yuan, and whether it still may be. */
export function findPayable({ refId }: ChannelPayment) {
  const order = orders.records.find(({ id }) => id === refId)
  if (order)
    return {
      userId: order.userId,
      title: order.title,
      amount: order.payAmount,
      isOpen: order.status === 'PENDING',
    }
  const { userId, amountCoin, amountRmb, status } = recharges.records.find(
    ({ orderNo }) => orderNo === refId,
  )!
  return { userId, title: `${amountCoin} 国学币`, amount: amountRmb, isOpen: status === 'PENDING' }
}

function beginPayment(channel: Channel, refId: string): ChannelPayment {
  const begun = channelPayments.records.find(
    (payment) => payment.refId === refId && payment.channel === channel && payment.state === 'WAITING',
  )
  if (begun) return begun
  const ticket = crypto.randomUUID().replaceAll('-', '')
  const payment: ChannelPayment = { ticket, channel, refId, state: 'WAITING' }
  channelPayments.records.push(payment)
  return payment
}

/** A channel that stays silent is asked after this time, also when nobody looks at the payment. */
const reconciledAfter = 10 * 60_000

/** The person pays. A channel takes money for one order only once, whichever way it was begun. */
export function charge(payment: ChannelPayment, tellsAfter = 0): void {
  const { userId, title, amount, isOpen } = findPayable(payment)
  const isBooked =
    isOpen &&
    payment.state === 'WAITING' &&
    book({
      userId,
      currency: 'yuan',
      amount: -amount,
      scene: 'order_pay',
      description: title,
      refId: payment.refId,
    })
  if (!isBooked) throw new Refusal('该订单已支付或已关闭，未重复扣款')
  payment.state = 'CHARGED'
  if (tellsAfter)
    later(`向支付渠道对账：${title}`, () => hear(payment), Math.min(tellsAfter, reconciledAfter))
  else hear(payment)
}

/** The person declines. Alipay's code stays good for another try; at WeChat the payment is over, and a recharge with it. */
export function decline(payment: ChannelPayment): void {
  if (payment.channel === 'HUIFU' || payment.state !== 'WAITING') return
  payment.state = 'REFUSED'
  const recharge = recharges.records.find(({ orderNo }) => orderNo === payment.refId)
  if (recharge) recharge.status = 'FAILED'
}

function hear({ refId, channel, ticket }: ChannelPayment): void {
  const order = orders.records.find(({ id }) => id === refId)
  if (order) {
    markPaid(order, channel, ticket)
    return
  }
  const recharge = recharges.records.find(({ orderNo }) => orderNo === refId)!
  recharge.status = 'PAID'
  addCoins(recharge.userId, recharge.amountCoin, {
    scene: 'coin_recharge',
    description: '国学币充值',
    refId: recharge.orderNo,
  })
}

/** Asked, the channel says what it would only tell later, or never. */
function hearAll(refId: string): void {
  for (const payment of channelPayments.records)
    if (payment.refId === refId && payment.state === 'CHARGED') hear(payment)
}
channels.ask = ({ id }) => hearAll(id)

export const routes = new Hono()

function findPending(userId: string, id: string): Order {
  const order = findOwnOrder(userId, id, true)
  assertPayable(order)
  return order
}

routes.get('/shop/payment-mini-config', (c) => c.json(success(miniProgram.records)))

routes.post('/shop/orders/:id/pay/mini-program-link', (c) => {
  const { id } = findPending(needUser(c).id, c.req.param('id'))
  return c.json(success({ scheme: `weixin://dl/business/?t=${beginPayment('WECHAT', id).ticket}` }))
})

routes.post('/shop/orders/:id/pay/native', (c) => {
  const { id } = findPending(needUser(c).id, c.req.param('id'))
  return c.json(success({ code_url: `weixin://wxpay/bizpayurl?pr=${beginPayment('WECHAT', id).ticket}` }))
})

/** For a shell, or WeChat's own browser. */
routes.on('POST', ['/shop/orders/:id/pay/jsapi', '/shop/orders/:id/pay/app'], (c) => {
  const { id } = findPending(needUser(c).id, c.req.param('id') ?? '')
  return c.json(success({ prepayId: beginPayment('WECHAT', id).ticket }))
})

routes.post('/shop/pay/h5', async (c) => {
  const { id } = findPending(needUser(c).id, readText((await readBody(c)).orderId))
  return c.json(success({ mwebUrl: `weixin://dl/business/?t=${beginPayment('WECHAT', id).ticket}` }))
})

routes.post('/huifu/pay', async (c) => {
  const body = await readBody(c)
  const order = findPending(needUser(c).id, readText(body.orderId))
  if (body.payType !== 'ALIPAY') throw new Refusal('暂不支持此付款方式')
  const { ticket } = beginPayment('HUIFU', order.id)
  Object.assign(order, { payMethod: 'HUIFU', payTransactionId: ticket })
  return c.json(success({ outTradeNo: ticket, qrCode: `https://qr.alipay.com/${ticket}` }))
})

routes.post('/huifu/query', async (c) => {
  const userId = needUser(c).id
  const outTradeNo = readText((await readBody(c)).outTradeNo)
  const payment = channelPayments.records.find(({ ticket }) => ticket === outTradeNo)
  if (!payment || findPayable(payment).userId !== userId) throw new Refusal('支付单不存在', 404, 404)
  hearAll(payment.refId)
  return c.json(success({ status: payment.state }))
})

routes.on('POST', ['/shop/recharge/h5', '/shop/recharge/jsapi'], async (c) => {
  const userId = needUser(c).id
  const amountCoin = readWhole((await readBody(c)).amountCoin, 10, 500_000)
  if (!amountCoin) throw new Refusal('充值数量不正确')
  const tier = coinTiers.find((one) => one.amountCoin === amountCoin)
  const recharge: Recharge = {
    orderNo: `R${crypto.randomUUID().replaceAll('-', '').slice(0, 20)}`,
    userId,
    amountCoin: amountCoin + (tier?.bonus ?? 0),
    amountRmb: tier?.amountRmb ?? amountCoin / coinRate,
    status: 'PENDING',
  }
  recharges.records.push(recharge)
  const { ticket } = beginPayment('WECHAT', recharge.orderNo)
  return c.json(success({ ...recharge, mwebUrl: `weixin://dl/business/?t=${ticket}` }))
})

routes.get('/shop/recharge/:orderNo/payment-status', (c) => {
  const { id } = needUser(c)
  const orderNo = c.req.param('orderNo')
  const recharge = recharges.records.find((one) => one.orderNo === orderNo && one.userId === id)
  if (!recharge) throw new Refusal('充值订单不存在', 404, 404)
  hearAll(orderNo)
  return c.json(success(recharge))
})

export const describePayer = (payment: ChannelPayment) =>
  findAccount(findPayable(payment).userId)?.nickname ?? ''

addPersonalData('orders', 'recharges', { read: ownRecords(recharges).read })
