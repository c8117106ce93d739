import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-paipan/wannianli/index': page(() => import('./pages/perpetual-calendar/PerpetualCalendarPage.vue')),
}
