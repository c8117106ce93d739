import { type PageTable, page } from '@/core/navigation/pageTable'

const practitioner = '13800000002'

export const pages: PageTable = {
  'pkg-paipan/couple/invite': page(() => import('./pages/CoupleInvitePage.vue'), { visitor: practitioner }),
  'pkg-paipan/couple/accept': page(() => import('./pages/CoupleAcceptPage.vue'), {
    query: 'token=invite-2',
    visitor: practitioner,
  }),
  'pkg-paipan/couple/result': page(() => import('./pages/CoupleResultPage.vue'), { query: 'id=1' }),
  'pkg-paipan/couple/mine': page(() => import('./pages/MyCouplesPage.vue')),
}
