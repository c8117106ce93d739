import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-common/app-download/index': page(() => import('./pages/AppDownloadPage.vue')),
}
