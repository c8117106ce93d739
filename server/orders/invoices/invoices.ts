import { needUser, readerId } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { waitForReview, withdrawFromReview } from '@server/base/later'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { readBody, readText, readWords } from '@server/base/readBody'
import { daysAgo, keep } from '@server/base/records'
import { hasOpenRefund } from '@server/orders/afterSales/afterSales'
import { findOwnOrder, onOrderUndone } from '@server/orders/orders'
import { pastOrderId } from '@server/orders/pastOrders'
import { Hono } from 'hono'
import { writeInvoiceFile } from './invoiceFile'

interface Invoice {
  /** Cannot be guessed: whoever has the link to the file may read it, as a company's bookkeeper must. */
  id: string
  userId: string
  orderId: string
  type: 'PERSONAL' | 'COMPANY'
  title: string
  taxNo?: string
  status: 'PENDING' | 'ISSUED' | 'REJECTED' | 'VOIDED'
  createdAt: string
  issuedAt?: string
}

export const invoices = keep((): Invoice[] => [
  {
    id: crypto.randomUUID(),
    userId: readerId,
    orderId: pastOrderId('5002'),
    type: 'COMPANY',
    title: '苏州青溪书院文化有限公司',
    taxNo: '91320508MA00000X1Q',
    status: 'ISSUED',
    createdAt: daysAgo(16.4),
    issuedAt: daysAgo(15),
  },
])

const orderOf = ({ userId, orderId }: Invoice) => findOwnOrder(userId, orderId)
const reviewIdOf = ({ id }: Invoice) => `invoice-${id}`

export const routes = new Hono()

routes.get('/finance/my/invoices', (c) => {
  const { id } = needUser(c)
  const { items, total } = cutPage(c, invoices.records.filter(({ userId }) => userId === id).reverse())
  const describe = (invoice: Invoice) => ({
    ...invoice,
    amount: orderOf(invoice).payAmount,
    invoiceUrl:
      invoice.status === 'ISSUED'
        ? new URL(`/api/v1/finance/invoice-files/${invoice.id}`, c.req.url).href
        : undefined,
  })
  return c.json(success({ invoices: items.map(describe), total }))
})

function readBuyer(body: Record<string, unknown>): Pick<Invoice, 'type' | 'title' | 'taxNo'> {
  const title = readWords(body.title, '发票抬头', 50)
  if (body.type !== 'COMPANY') return { type: 'PERSONAL', title }
  const taxNo = readWords(body.taxNo, '税号', 20).toUpperCase()
  if (!/^[0-9A-Z]{15,20}$/.test(taxNo)) throw new Refusal('税号应为 15 至 20 位数字或字母')
  return { type: 'COMPANY', title, taxNo }
}

routes.post('/finance/my/invoices', async (c) => {
  const { id: userId } = needUser(c)
  const body = await readBody(c)
  const order = findOwnOrder(userId, readText(body.orderId))
  if (order.status !== 'COMPLETED' || !order.payAmount) throw new Refusal('已完成的实付订单才能开票')
  if (hasOpenRefund(order)) throw new Refusal('该订单正在申请退款，暂不能开票')
  if (invoices.records.some(({ orderId, status }) => orderId === order.id && status !== 'REJECTED'))
    throw new Refusal('该订单已申请过发票')
  const invoice: Invoice = {
    id: crypto.randomUUID(),
    userId,
    orderId: order.id,
    ...readBuyer(body),
    status: 'PENDING',
    createdAt: daysAgo(0),
  }
  invoices.records.push(invoice)
  waitForReview({
    id: reviewIdOf(invoice),
    targetType: 'INVOICE',
    title: `「${order.title}」的发票申请`,
    userId,
    approve: () => Object.assign(invoice, { status: 'ISSUED', issuedAt: daysAgo(0) }),
    refuse: () => Object.assign(invoice, { status: 'REJECTED' }),
  })
  return c.json(success(invoice))
})

routes.get('/finance/invoice-files/:id', (c) => {
  const invoice = invoices.records.find(({ id }) => id === c.req.param('id'))
  if (!invoice?.issuedAt) throw new Refusal('发票不存在', 404, 404)
  if (invoice.status === 'VOIDED') throw new Refusal('发票已作废', 410, 410)
  const file = writeInvoiceFile({ ...invoice, issuedAt: invoice.issuedAt }, orderOf(invoice))
  return c.body(file, 200, { 'Content-Type': 'application/pdf' })
})

// No invoice stands for money that has gone back.
onOrderUndone(({ id }) => {
  for (const invoice of invoices.records.filter(({ orderId }) => orderId === id)) {
    withdrawFromReview(reviewIdOf(invoice))
    if (invoice.status !== 'REJECTED') invoice.status = 'VOIDED'
  }
})

addPersonalData('orders', 'invoices', { read: ownRecords(invoices).read })
