import { type PageTable, page } from '@/core/navigation/pageTable'

const owner = '13800000002'

export const pages: PageTable = {
  'pkg-circle/articles/detail': page(() => import('./pages/article/ArticlePage.vue'), { query: 'id=2001' }),
  'pkg-circle/articles/index': page(() => import('./pages/articles/ArticlesPage.vue')),
  'pkg-circle/circles/post': page(() => import('./pages/post/PostPage.vue'), { query: 'id=7011' }),
  'pkg-circle/circles/topic-tag': page(() => import('./pages/topic/TopicPage.vue'), { query: 'tag=周易' }),
  'pkg-circle/circles/editor': page(() => import('./pages/editor/EditorPage.vue'), {
    query: 'draftId=2101',
    visitor: owner,
  }),
  'pkg-circle/circles/publish': page(() => import('./pages/publish/PublishPage.vue'), {
    query: 'circleId=101',
    visitor: owner,
  }),
}
