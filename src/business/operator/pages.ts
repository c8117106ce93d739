import { type PageTable, page } from '@/core/navigation/pageTable'

const example = { visitor: '13800000012' }

export const pages: PageTable = {
  'pkg-operator/join-operator/index': page(() => import('./pages/enrol/EnrolOperatorPage.vue')),
  'pkg-operator/operator-panel/index': page(() => import('./pages/OperatorPanelPage.vue'), example),
  'pkg-operator/station-master-panel/index': page(
    () => import('./pages/station-panel/StationPanelPage.vue'),
    example,
  ),
  'pkg-operator/dashboard/index': page(() => import('./pages/dashboard/DashboardPage.vue'), example),
  'pkg-operator/team/index': page(() => import('./pages/team/TeamPage.vue'), example),
  'pkg-operator/quota/index': page(() => import('./pages/QuotaPage.vue'), example),
  'pkg-operator/invite/index': page(() => import('./pages/invite/InvitePage.vue'), example),
  'pkg-operator/dormant/index': page(() => import('./pages/DormantPage.vue'), example),
  'pkg-operator/analysis/index': page(() => import('./pages/AnalysisPage.vue'), example),
  'pkg-operator/settings/index': page(() => import('./pages/SettingsPage.vue'), example),
}
