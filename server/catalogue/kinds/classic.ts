import { addCatalogueKind } from '@server/catalogue/catalogue'
import { classics } from '@server/catalogue/classics'

addCatalogueKind('classic', {
  name: '古籍',
  records: () => classics.records,
  describe: ({ title, intro, author, dynasty, category, readerCount }) => ({
    title,
    subtitle: intro,
    payload: { author, dynasty, category },
    heat: readerCount / 5,
  }),
  otherTypes: ['CLASSIC_BOOK', 'EBOOK'],
})
