import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-workspace/brand/index': page(() => import('./pages/BrandPage.vue'), { visitor: '13800000002' }),
  'pkg-workspace/pro/index': page(() => import('./pages/ProPage.vue')),
}
