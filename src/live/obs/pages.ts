import { type PageTable, page } from '@/core/navigation/pageTable'

const visitor = '13800000002'

export const pages: PageTable = {
  'pkg-live/obs/index': page(() => import('./pages/flow/ObsFlowPage.vue'), { query: 'id=6012', visitor }),
  'pkg-live/obs-guide/index': page(() => import('./pages/ObsGuidePage.vue')),
  'pkg-live/stream-config/index': page(() => import('./pages/config/StreamConfigPage.vue'), { visitor }),
}
