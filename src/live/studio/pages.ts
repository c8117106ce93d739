import { type PageTable, page } from '@/core/navigation/pageTable'

const host = { visitor: '13800000002' }

export const pages: PageTable = {
  'pkg-live/create/index': page(() => import('./pages/create/CreateRoomPage.vue'), host),
  'pkg-live/quality-packages/index': page(() => import('./pages/QualityPackagesPage.vue'), host),
}
