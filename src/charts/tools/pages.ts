import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pages/paipan/index': page(() => import('./pages/tools/ToolsPage.vue')),
  'pkg-paipan/tools/coming-soon': page(() => import('./pages/coming-soon/ComingSoonPage.vue'), {
    query: 'name=铁板神数',
  }),
}
