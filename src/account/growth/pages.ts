import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-mine/achievements/index': page(() => import('./pages/centre/GrowthCentrePage.vue')),
  'pkg-common/growth-card/index': page(() => import('./pages/GrowthCardPage.vue'), {
    query: 'uid=0b6f3d52-8c1e-4a57-9d34-5e2a7c90b101&code=first_book&type=achievement',
    visitor: 'guest',
  }),
}
