import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-live/host/index': page(() => import('./pages/host/HostPage.vue'), {
    query: 'id=6009',
    visitor: '13800000011',
  }),
}
