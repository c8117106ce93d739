import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-paipan/cases/index': page(() => import('./pages/list/CasesPage.vue')),
  'pkg-paipan/cases/detail': page(() => import('./pages/detail/CasePage.vue'), { query: 'id=508' }),
  'pkg-paipan/cases/submit': page(() => import('./pages/submit/SubmitCasePage.vue')),
}
