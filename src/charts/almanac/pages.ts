import type { PageTable } from '@/core/pageRegistry'

export const almanacPages: PageTable = {
  'pkg-paipan/wannianli/index': () => import('./pages/perpetual-calendar/PerpetualCalendarPage.vue'),
}
