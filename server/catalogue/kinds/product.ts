import { addCatalogueKind } from '@server/catalogue/catalogue'
import { products } from '@server/catalogue/products'

addCatalogueKind('product', {
  name: '商品',
  records: () => products.records,
  describe: ({ title, intro, cover, price, originalPrice, salesCount, stock, tags, isSelected }) => ({
    title,
    subtitle: intro,
    cover,
    payload: { price, originalPrice, salesCount, stock, tags },
    reason: isSelected ? '掌柜严选' : undefined,
    heat: salesCount * 5,
  }),
  readText: ({ categoryLevel1, tags }) => [categoryLevel1, ...tags],
})
