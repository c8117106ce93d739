import { asMerchant } from '@/business/merchant/office/examples'
import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-merchant/orders/index': page(() => import('./pages/OrdersPage.vue'), asMerchant),
  'pkg-merchant/batch-ship/index': page(() => import('./pages/batch/BatchShipPage.vue'), asMerchant),
  'pkg-merchant/order-detail/index': page(() => import('./pages/detail/OrderDetailPage.vue'), {
    ...asMerchant,
    query: 'id=6089fbfb-6b21-4c07-9a3e-52d8c41f1001',
  }),
}
