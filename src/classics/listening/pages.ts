import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-classics/audiobooks/index': page(() => import('./pages/AudiobooksPage.vue')),
  'pkg-classics/audiobooks/player': page(() => import('./pages/player/PlayerPage.vue'), { query: 'id=4002' }),
}
