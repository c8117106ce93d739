import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-classics/home/index': page(() => import('./pages/home/LibraryPage.vue')),
  'pkg-classics/category/index': page(() => import('./pages/category/CategoryPage.vue'), {
    query: 'cat=jing',
  }),
  'pkg-classics/search/index': page(() => import('./pages/search/BookSearchPage.vue')),
  'pkg-classics/detail/index': page(() => import('./pages/detail/BookPage.vue'), { query: 'id=4002' }),
  'pkg-classics/bookshelf/index': page(() => import('./pages/bookshelf/BookshelfPage.vue')),
  'pkg-classics/ranking/index': page(() => import('./pages/ranking/RankingPage.vue')),
  'pkg-classics/lists/index': page(() => import('./pages/lists/BookListsPage.vue')),
  'pkg-classics/collection/index': page(() => import('./pages/lists/BookListPage.vue'), { query: 'id=4501' }),
  'pkg-classics/collections/index': page(() => import('./pages/favourites/FavouritesPage.vue')),
  'pkg-classics/bookmarks/index': page(() => import('./pages/pins/BookmarksPage.vue')),
  'pkg-classics/notes/index': page(() => import('./pages/pins/NotesPage.vue')),
}
