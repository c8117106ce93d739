import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-circle/articles/detail': page(() => import('./pages/article/ArticlePage.vue'), { query: 'id=2001' }),
  'pkg-circle/articles/index': page(() => import('./pages/articles/ArticlesPage.vue')),
  'pkg-circle/circles/post': page(() => import('./pages/post/PostPage.vue'), { query: 'id=7011' }),
  'pkg-circle/circles/topic-tag': page(() => import('./pages/topic/TopicPage.vue'), { query: 'tag=周易' }),
}
