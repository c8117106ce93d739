import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-common/legacy-paipan/index': page(() => import('./pages/LegacyHostPage.vue')),
  'pkg-common/legacy-paipan-share/index': page(() => import('./pages/SharedResultPage.vue'), {
    query: `target=${encodeURIComponent('https://www.paipan.example.com/p1.php?id=1001')}`,
  }),
  'pkg-common/board-share/index': page(() => import('./pages/board-share/BoardSharePage.vue')),
}
