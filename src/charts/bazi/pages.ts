import type { PageTable } from '@/core/pageRegistry'

export const baziPages: PageTable = {
  'pkg-paipan/bazi/index': () => import('./pages/BaziInputPage.vue'),
  'pkg-paipan/bazi/result': () => import('./pages/BaziResultPage.vue'),
}
