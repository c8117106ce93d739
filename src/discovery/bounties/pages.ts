import { type PageTable, page } from '@/core/navigation/pageTable'

const asker = '13800000007'

export const pages: PageTable = {
  'pkg-bounty/index/index': page(() => import('./pages/BountySquarePage.vue')),
  'pkg-bounty/detail/index': page(() => import('./pages/detail/BountyPage.vue'), {
    query: 'id=9604',
    visitor: asker,
  }),
  'pkg-bounty/create/index': page(() => import('./pages/create/CreateBountyPage.vue'), {
    query: 'circleId=103',
  }),
  'pkg-bounty/answer/index': page(() => import('./pages/AnswerBountyPage.vue'), { query: 'id=9602' }),
  'pkg-bounty/my/index': page(() => import('./pages/MyBountiesPage.vue'), { visitor: asker }),
}
