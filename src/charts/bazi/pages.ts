import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-paipan/bazi/index': page(() => import('./pages/BaziInputPage.vue')),
  'pkg-paipan/bazi/result': page(() => import('./pages/BaziResultPage.vue')),
  'pkg-paipan/bazi/history/index': page(() => import('./pages/BaziHistoryPage.vue')),
  'pkg-paipan/bazi/history/groups': page(() => import('./pages/BaziGroupsPage.vue')),
}
