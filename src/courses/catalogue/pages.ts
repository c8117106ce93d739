import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-course/home/index': page(() => import('./pages/home/CourseHomePage.vue')),
  'pkg-course/catalog/index': page(() => import('./pages/catalog/CatalogPage.vue')),
  'pkg-course/detail/index': page(() => import('./pages/detail/CoursePage.vue'), { query: 'id=1001' }),
  'pkg-course/assistant/index': page(() => import('./pages/AssistantPage.vue'), { query: 'id=1003' }),
  'pkg-course/reviews/index': page(() => import('./pages/reviews/ReviewsPage.vue'), { query: 'id=1003' }),
  'pkg-course/qa/index': page(() => import('./pages/qa/QuestionsPage.vue'), { query: 'id=1001' }),
}
