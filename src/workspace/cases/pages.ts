import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-workspace/cases/index': page(() => import('./pages/CasesPage.vue'), { visitor: '13800000002' }),
}
