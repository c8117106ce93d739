import { asMerchant } from '@/business/merchant/office/examples'
import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-merchant/analytics/index': page(() => import('./pages/AnalyticsPage.vue'), asMerchant),
  'pkg-merchant/content-stats/index': page(() => import('./pages/ContentStatsPage.vue'), asMerchant),
}
