import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-mine/feedback/index': page(() => import('./pages/feedback/FeedbackPage.vue')),
  'pkg-mine/guest-purchases/index': page(() => import('./pages/purchases/PurchasesPage.vue'), {
    platform: 'ios',
  }),
}
