import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-account/addresses/index': page(() => import('./addresses/pages/AddressesPage.vue')),
  'pkg-account/address-edit/index': page(() => import('./addresses/pages/AddressEditPage.vue'), {
    query: 'id=601',
  }),
  'pkg-account/after-sale/index': page(() => import('./afterSales/pages/ApplyPage.vue'), {
    query: 'orderId=7c1d9e45-3a52-4f18-b6c7-1e5a90d2f018',
  }),
  'pkg-account/my-after-sales/index': page(() => import('./afterSales/pages/list/AfterSalesPage.vue')),
  'pkg-account/after-sale-detail/index': page(() => import('./afterSales/pages/detail/AfterSalePage.vue'), {
    query: 'id=SH80260005',
  }),
  'pkg-account/after-sale-rejected/index': page(() => import('./afterSales/pages/RejectedPage.vue'), {
    query: 'id=SH80260004',
  }),
  'pkg-order/refund/index': page(() => import('./afterSales/pages/RefundPage.vue'), {
    query: 'orderId=7c1d9e44-3a52-4f18-b6c7-1e5a90d2f018',
  }),
  'pkg-order/dispute/index': page(() => import('./afterSales/pages/dispute/DisputePage.vue'), {
    query: 'orderId=7c1d9e49-3a52-4f18-b6c7-1e5a90d2f018',
  }),
  'pkg-order/appeal/index': page(() => import('./afterSales/pages/AppealPage.vue'), {
    leadsTo: 'pkg-order/dispute/index',
  }),
  'pkg-order/invoice/index': page(() => import('./invoices/pages/InvoicesPage.vue')),
  'pkg-order/list/index': page(() => import('./pages/list/OrdersPage.vue')),
  'pkg-order/logistics/index': page(() => import('./pages/logistics/LogisticsPage.vue'), {
    query: 'orderId=7c1d9e45-3a52-4f18-b6c7-1e5a90d2f018',
  }),
  'pkg-order/review/index': page(() => import('./pages/review/ReviewPage.vue'), {
    query: 'id=7c1d9e41-3a52-4f18-b6c7-1e5a90d2f018',
  }),
  'pkg-order/detail/index': page(() => import('./pages/detail/OrderPage.vue'), {
    query: 'id=7c1d9e45-3a52-4f18-b6c7-1e5a90d2f018',
  }),
}
