import { articles } from '@server/catalogue/articles'
import { addCatalogueKind } from '@server/catalogue/catalogue'

addCatalogueKind('article', {
  name: '文章',
  records: () => articles.records,
  describe: ({ title, excerpt, cover, authorId, readMinutes, reason, category, viewCount }) => ({
    title,
    subtitle: excerpt,
    cover,
    authorId,
    payload: { readMinutes },
    reason: reason ?? category,
    heat: viewCount,
  }),
  readText: ({ paragraphs }) => paragraphs,
})
