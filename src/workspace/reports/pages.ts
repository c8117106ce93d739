import { type PageTable, page } from '@/core/navigation/pageTable'

const visitor = '13800000002'

export const pages: PageTable = {
  'pkg-workspace/report/index': page(() => import('./pages/editor/ReportEditorPage.vue'), {
    query: 'id=wr-1',
    visitor,
  }),
  'pkg-workspace/report/preview': page(() => import('./pages/ReportPreviewPage.vue'), {
    query: 'id=wr-2',
    visitor,
  }),
  'pkg-workspace/shared/index': page(() => import('./pages/shared/SharedReportPage.vue'), {
    query: 'token=sample-link-for-wen-zhixia',
    visitor: 'guest',
  }),
}
