import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-merchant/profile/index': page(() => import('./pages/ProfilePage.vue'), { visitor: '13800000003' }),
  'pkg-merchant/shop-preview/index': page(() => import('./pages/ShopPreviewPage.vue'), {
    visitor: '13800000003',
  }),
}
