import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-circle/circles/rules': page(() => import('./pages/rules/RulesPage.vue'), {
    query: 'id=101',
    visitor: '13800000002',
  }),
  'pkg-circle/circles/sanction-notice': page(() => import('./pages/sanctions/SanctionsPage.vue'), {
    visitor: '13800000007',
  }),
}
