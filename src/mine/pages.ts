import type { PageTable } from '@/core/pageRegistry'

export const minePages: PageTable = {
  'pages/profile/index': () => import('./pages/profile/ProfilePage.vue'),
  'pkg-mine/settings/index': () => import('./pages/settings/SettingsPage.vue'),
}
