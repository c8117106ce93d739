import { type PageTable, page } from '@/core/navigation/pageTable'

const visitor = '13800000012'

export const pages: PageTable = {
  'pkg-operator/join-station/index': page(() => import('./pages/enrol/EnrolPage.vue'), {
    query: 'op=OP3F2A9C1E',
  }),
  'pkg-operator/agreement-station/index': page(() => import('./pages/agreements/StationAgreementPage.vue')),
  'pkg-operator/agreement-operator/index': page(() => import('./pages/agreements/OperatorAgreementPage.vue')),
  'pkg-operator/station-workbench/index': page(() => import('./pages/workbench/WorkbenchPage.vue'), {
    visitor,
  }),
  'pkg-operator/pinned-manage/index': page(() => import('./pages/pinned/PinnedPage.vue'), { visitor }),
  'pkg-operator/customers/index': page(() => import('./pages/customers/CustomersPage.vue'), { visitor }),
  'pkg-operator/station-earnings/index': page(() => import('./pages/EarningsPage.vue'), { visitor }),
  'pkg-operator/station-manage/index': page(() => import('./pages/SummaryPage.vue'), { visitor }),
  'pkg-operator/station-home/index': page(() => import('./pages/home/StationHomePage.vue'), {
    query: 'ref=XILING',
  }),
  'pkg-operator/station-paipan-auth/index': page(() => import('./pages/ChartAccountPage.vue'), { visitor }),
}
