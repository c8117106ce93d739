import { type PageTable, page } from '@/core/navigation/pageTable'

const visitor = '13800000002'

export const pages: PageTable = {
  'pkg-mine/crm/index': page(() => import('./pages/list/ClientsPage.vue'), { visitor }),
  'pkg-mine/crm/detail': page(() => import('./pages/detail/ClientPage.vue'), {
    visitor,
    query: 'id=client-5',
  }),
  'pkg-mine/crm/edit': page(() => import('./pages/edit/EditClientPage.vue'), {
    visitor,
    query: 'id=client-2',
  }),
  'pkg-mine/crm/insights': page(() => import('./pages/insights/InsightsPage.vue'), { visitor }),
}
