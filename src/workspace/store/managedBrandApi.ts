import { applicationId, clientKey } from '@/core/config/buildSettings'
import { path } from '@/core/server/path'
import { type Method, requestJson } from '@/core/server/requestClient'
import type {
  ManagedAfterSale,
  ManagedBrandContext,
  ManagedChapter,
  ManagedItem,
  ManagedOrder,
} from './managedBrand'

/** The server knows the brand by the client's key. */
async function call<T>(method: Method, address: string, body?: object): Promise<T> {
  if (!clientKey) throw new Error('本安装渠道尚未登记品牌入口，请联系维护人员')
  return requestJson<T>(`/managed/brand${address}`, { method, body })
}

export const managedBrandApi = {
  async context() {
    const context = await call<ManagedBrandContext>('GET', '/context')
    if (context.applicationId !== applicationId) throw new Error('品牌入口与本安装应用登记不符')
    return context
  },

  products: () => call<ManagedItem[]>('GET', '/products'),

  courses: () => call<ManagedItem[]>('GET', '/courses'),

  orders: (cursor = '') =>
    call<{ items: ManagedOrder[]; nextCursor?: string }>(
      'GET',
      cursor ? path`/orders?cursor=${cursor}` : '/orders',
    ),

  productOrder: (body: { productId: string; quantity: number; addressId?: string; requestKey: string }) =>
    call<ManagedOrder>('POST', '/orders', body),

  courseOrder: (courseId: string, requestKey: string) =>
    call<ManagedOrder>('POST', '/orders/courses', { courseId, requestKey }),

  chapters: (courseId: string) => call<ManagedChapter[]>('GET', path`/courses/${courseId}/chapters`),

  chapter: (courseId: string, chapterId: string) =>
    call<{ id: string; content: string }>('GET', path`/courses/${courseId}/chapters/${chapterId}`),

  saveProgress: (courseId: string, chapterId: string) =>
    call('PUT', path`/courses/${courseId}/chapters/${chapterId}/progress`, { progress: 100 }),

  cancel: (orderId: string) => call('POST', path`/orders/${orderId}/cancel`, {}),

  confirm: (orderId: string) => call('POST', path`/orders/${orderId}/confirm`, {}),

  apply: (orderId: string, type: string, reason: string) =>
    call('POST', path`/orders/${orderId}/after-sale`, { type, reason }),

  aftersales: (orderId: string, page = 1) =>
    call<{ items: ManagedAfterSale[]; page?: number; total?: number }>(
      'GET',
      path`/orders/${orderId}/after-sales?page=${page}`,
    ),

  cancelAfterSale: (id: string) => call('POST', path`/after-sales/${id}/cancel`, {}),

  logistics: (id: string, company: string, logisticsNo: string) =>
    call('POST', path`/after-sales/${id}/return-logistics`, { company, logisticsNo }),
}
