import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-mine/settings/index': page(() => import('./pages/settings/SettingsPage.vue')),
}
