import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-classics/reader/index': page(() => import('./pages/reader/ReaderPage.vue'), {
    query: 'bookId=4002&chapterId=4002-1',
  }),
  'pkg-classics/ai-assistant/index': page(() => import('./pages/assistant/AssistantPage.vue')),
  'pkg-classics/companion/index': page(() => import('./pages/companion/CompanionPage.vue'), {
    query: 'chapterId=4002-1',
  }),
}
