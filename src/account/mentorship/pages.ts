import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-mine/mentorship/index': page(() => import('./pages/MentorshipPage.vue')),
  'pkg-mine/mentorship/accept': page(() => import('./pages/AcceptPage.vue'), {
    query: 'token=lunyu-zhou-shenzhi',
    visitor: '13800000005',
  }),
  'pkg-mine/mentorship/ranking': page(() => import('./pages/RankingPage.vue')),
}
