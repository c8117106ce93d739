import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { getJson, postJson } from '@/core/server/requestClient'
import type { RawOrder } from '@/orders/serverOrder'
import {
  type Invoice,
  type InvoiceOrder,
  type InvoiceType,
  type RawInvoice,
  toInvoice,
  toInvoiceOrder,
} from './invoice'

const mostPages = 10

async function readCompletedOrders(): Promise<RawOrder[]> {
  const read: RawOrder[] = []
  for (let page = 1; page <= mostPages; page++) {
    const answer = await getJson<{ total?: number } | null>(
      path`/shop/orders/my?page=${page}&pageSize=100&status=COMPLETED`,
    )
    const orders = listIn<RawOrder>(answer, 'orders')
    read.push(...orders)
    if (!orders.length || read.length >= (answer?.total ?? 0)) break
  }
  return read
}

export const invoiceApi = {
  getInvoices: async (): Promise<Invoice[]> =>
    listIn<RawInvoice>(await getJson('/finance/my/invoices?page=1&pageSize=100'), 'invoices').map(toInvoice),

  /** An order whose request was rejected may be asked for again. */
  async getInvoiceOrders(): Promise<InvoiceOrder[]> {
    const [invoices, orders] = await Promise.all([invoiceApi.getInvoices(), readCompletedOrders()])
    const taken = new Set(
      invoices.filter(({ status }) => status !== 'rejected').map(({ orderId }) => orderId),
    )
    return orders
      .map(toInvoiceOrder)
      .filter(({ orderId, amount }) => orderId && amount > 0 && !taken.has(orderId))
  },

  async applyInvoice(orderId: string, type: InvoiceType, title: string, taxNumber = ''): Promise<true> {
    await postJson('/finance/my/invoices', {
      orderId,
      type: type.toUpperCase(),
      title: title.trim(),
      taxNo: taxNumber.trim() || undefined,
    })
    return true
  },
}
