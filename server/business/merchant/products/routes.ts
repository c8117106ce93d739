import { Refusal, success } from '@server/base/answers'
import { readBody, readText } from '@server/base/readBody'
import { answerPage } from '@server/business/merchant/office/answerPage'
import { noteAudit } from '@server/business/merchant/office/audit'
import { needShop } from '@server/business/merchant/office/shops'
import { type CatalogueProduct, listRetiredSkus } from '@server/catalogue/products'
import { type Context, Hono } from 'hono'
import type { MerchantProduct } from '@/business/merchant/products/product'
import { addProduct, needSellable, readProduct, saveProduct, saveSku } from './saving'
import { listingOf, listShopProducts, needOwnProduct, offerProduct, setSkus, setStatus } from './shopProducts'

function describeProduct(product: CatalogueProduct): MerchantProduct {
  const { id, title, intro, images, tags, price, originalPrice, stock, salesCount, skus } = product
  const { status, categoryId, detail } = listingOf(product)
  return {
    id,
    title,
    intro,
    detail,
    images,
    categoryId,
    tags,
    status,
    price,
    originalPrice,
    stock,
    salesCount,
    skus,
  }
}

function needProduct(c: Context) {
  const seat = needShop(c)
  return { seat, product: needOwnProduct(seat.shop, c.req.param('id') ?? '') }
}

export const routes = new Hono()

routes.get('/merchant-backend/products', (c) => {
  const status = c.req.query('status')
  const list = listShopProducts(needShop(c).shop.id).filter(
    (product) => !status || listingOf(product).status === status,
  )
  return answerPage(c, list, describeProduct)
})

routes.get('/merchant-backend/products/:id', (c) => c.json(success(describeProduct(needProduct(c).product))))

routes.post('/merchant-backend/products', async (c) => {
  const seat = needShop(c)
  const body = await readBody(c)
  const requestId = readText(body.requestId) || undefined
  const known = listShopProducts(seat.shop.id).find(
    (product) => requestId && listingOf(product).requestId === requestId,
  )
  const payload = readProduct(body, known)
  const product = known ?? addProduct(seat.shop, requestId)
  saveProduct(seat.shop, product, payload)
  if (!known) noteAudit(seat, '新建商品', product.title)
  return c.json(success(describeProduct(product)))
})

routes.put('/merchant-backend/products/:id', async (c) => {
  const { seat, product } = needProduct(c)
  saveProduct(seat.shop, product, readProduct(await readBody(c), product))
  noteAudit(seat, '编辑商品', product.title)
  return c.json(success(describeProduct(product)))
})

routes.post('/merchant-backend/products/:id/list', (c) => {
  const { seat, product } = needProduct(c)
  const price = Math.min(product.price, ...product.skus.map((sku) => sku.price))
  needSellable({ images: product.images, categoryId: listingOf(product).categoryId, price })
  offerProduct(seat.shop, product)
  noteAudit(seat, '上架商品', product.title)
  return c.json(success(describeProduct(product)))
})

routes.post('/merchant-backend/products/:id/unlist', (c) => {
  const { seat, product } = needProduct(c)
  setStatus(product, 'OFF_SHELF')
  noteAudit(seat, '下架商品', product.title)
  return c.json(success())
})

routes.delete('/merchant-backend/products/:id', (c) => {
  const { seat, product } = needProduct(c)
  setStatus(product, 'DELETED')
  noteAudit(seat, '删除商品', product.title)
  return c.json(success())
})

routes.post('/merchant-backend/products/:id/skus', async (c) =>
  c.json(success(saveSku(needProduct(c).product, await readBody(c)))),
)

routes.delete('/merchant-backend/skus/:id', (c) => {
  const isNamed = ({ id }: { id: string }) => id === c.req.param('id')
  const product = listShopProducts(needShop(c).shop.id).find(({ id, skus }) =>
    [...skus, ...listRetiredSkus(id)].some(isNamed),
  )
  if (!product) throw new Refusal('规格不存在', 404, 404)
  if (product.skus.some(isNamed))
    setSkus(
      product,
      product.skus.filter((sku) => !isNamed(sku)),
    )
  return c.json(success())
})
