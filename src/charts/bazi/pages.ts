import type { PageTable } from '@/core/pageRegistry'

export const baziPages: PageTable = {
  'pkg-paipan/bazi/index': () => import('./pages/BaziInputPage.vue'),
  'pkg-paipan/bazi/result': () => import('./pages/BaziResultPage.vue'),
  'pkg-paipan/bazi/history/index': () => import('./pages/BaziHistoryPage.vue'),
  'pkg-paipan/bazi/history/groups': () => import('./pages/BaziGroupsPage.vue'),
}
