import type { PageTable } from '@/core/pageRegistry'

export const toolPages: PageTable = {
  'pages/paipan/index': () => import('./pages/tools/ToolsPage.vue'),
  'pkg-paipan/tools/coming-soon': () => import('./pages/coming-soon/ComingSoonPage.vue'),
}
