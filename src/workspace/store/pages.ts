import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-workspace/managed-store/index': page(() => import('./pages/StorePage.vue')),
}
