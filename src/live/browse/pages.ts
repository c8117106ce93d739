import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-live/end/index': page(() => import('./pages/EndPage.vue'), { query: 'id=6010' }),
  'pkg-live/hosts/index': page(() => import('./pages/hosts/HostsPage.vue')),
  'pkg-live/plaza/index': page(() => import('./pages/plaza/PlazaPage.vue')),
  'pkg-live/preview/index': page(() => import('./pages/preview/PreviewPage.vue'), { query: 'id=6004' }),
  'pkg-live/replay-detail/index': page(() => import('./pages/replay/ReplayPage.vue'), { query: 'id=6008' }),
  'pkg-live/replay-home/index': page(() => import('./pages/replay-home/ReplayHomePage.vue')),
  'pkg-live/replays/index': page(() => import('./pages/ReplaysPage.vue')),
}
