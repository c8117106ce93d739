import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-paipan/bazi/ai-report': page(() => import('./pages/report/ReportPage.vue'), { query: 'recordId=1' }),
}
