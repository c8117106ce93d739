import { type PageTable, page } from '@/core/navigation/pageTable'

const example = { visitor: '13800000012' }

export const pages: PageTable = {
  'pkg-operator/station-poster/index': page(() => import('./pages/poster/PosterPage.vue'), example),
  'pkg-operator/station-materials/index': page(() => import('./pages/materials/MaterialsPage.vue'), example),
  'pkg-operator/station-config/index': page(() => import('./pages/config/ConfigPage.vue'), example),
  'pkg-operator/micro-page-editor/index': page(() => import('./pages/micro-page/EditorPage.vue'), example),
  'pkg-operator/station-assistant/index': page(() => import('./pages/assistant/AssistantPage.vue'), example),
}
