import { currentUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { newestFirst } from '@server/base/records'
import { describeShop } from '@server/business/merchant/office/shops'
import { addCatalogueKind } from '@server/catalogue/catalogue'
import { type CatalogueProduct, type CatalogueSku, products as goods } from '@server/catalogue/products'
import { isOnShelf } from '@server/catalogue/shelves'
import { noteView } from '@server/content/marks'
import { type Context, Hono } from 'hono'
import type { RawProduct } from '@/shop/products/products'
import { findFlashPrice } from './flashSales'

export const findProduct = (id: string): CatalogueProduct | undefined =>
  goods.records.find((product) => product.id === id)

/** Refuses what cannot be ordered as it was chosen. A SKU may be named by its id or by what it is called. */
export function chooseProduct(productId: string, skuId: string) {
  const product = findProduct(productId)
  if (!product) throw new Refusal('商品已下架', 404, 404)
  const sku = product.skus.find(
    ({ id, specs }) => skuId && [id, Object.values(specs).join(' ')].includes(skuId),
  )
  if (!sku && (skuId || product.skus.length)) throw new Refusal('请选择商品规格')
  const chosen: CatalogueProduct | CatalogueSku = sku ?? product
  return { product, sku, price: findFlashPrice(productId) ?? chosen.price, stock: chosen.stock }
}

/** What it costs now. */
const priceOf = ({ id, price }: CatalogueProduct) => findFlashPrice(id) ?? price

export function describeProduct(product: CatalogueProduct): RawProduct {
  return {
    ...product,
    image: product.images[0] ?? product.cover,
    effectivePrice: priceOf(product),
    hasPromotion: findFlashPrice(product.id) !== undefined,
    promotionTag: '秒杀',
    isOfficialSelfOwned: !product.merchantId,
    merchant: describeShop(product.merchantId),
  }
}

addCatalogueKind('product', {
  name: '商品',
  records: () => goods.records,
  describe(product) {
    const { title, intro, cover, price, originalPrice, salesCount, stock, tags, isSelected } = product
    return {
      title,
      subtitle: intro,
      cover,
      payload: { price: priceOf(product), originalPrice: originalPrice ?? price, salesCount, stock, tags },
      reason: isSelected ? '掌柜严选' : undefined,
      heat: salesCount * 5,
    }
  },
  readText: ({ categoryLevel1, tags }) => [categoryLevel1, ...tags],
})

export const routes = new Hono()

const sorts: Record<string, (a: CatalogueProduct, b: CatalogueProduct) => number> = {
  sales: (a, b) => b.salesCount - a.salesCount,
  price_asc: (a, b) => priceOf(a) - priceOf(b),
  price_desc: (a, b) => priceOf(b) - priceOf(a),
  newest: newestFirst,
}

/** One page of a list, as every list of the server is answered. */
function toPage(c: Context, list: CatalogueProduct[]) {
  const { items, ...pagination } = cutPage(c, list)
  return { ...success(items.map(describeProduct)), pagination }
}

routes.get('/shop/products', (c) => {
  const query = c.req.query()
  const { categoryLevel1, keyword = '', priceMin = 0, priceMax = Infinity, sort = '' } = query
  const list = goods.records
    .filter(({ id }) => isOnShelf(query.circleId, id))
    .filter((product) => !categoryLevel1 || product.categoryLevel1 === categoryLevel1)
    .filter(({ title, intro }) => (title + intro).includes(keyword))
    .filter((product) => priceOf(product) >= Number(priceMin) && priceOf(product) <= Number(priceMax))
  return c.json(toPage(c, sorts[sort] ? list.sort(sorts[sort]) : list))
})

routes.get('/shop/products/category-tabs', (c) => {
  const names = new Set(goods.records.map(({ categoryLevel1 }) => categoryLevel1))
  const count = (name: string) => goods.records.filter(({ categoryLevel1 }) => categoryLevel1 === name).length
  return c.json(success([...names].map((name) => ({ name, count: count(name) }))))
})

routes.get('/shop/products/:id', (c) => {
  const product = findProduct(c.req.param('id'))
  if (!product) throw new Refusal('商品已下架', 404, 404)
  noteView(currentUser(c)?.id, 'product', product.id)
  return c.json(success(describeProduct(product)))
})

routes.get('/shop/store/:id', (c) => {
  const list = goods.records.filter(({ merchantId }) => merchantId === c.req.param('id'))
  return c.json(toPage(c, list))
})
