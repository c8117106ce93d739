import { needUser, readerId } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { readBody, readText, readWhole } from '@server/base/readBody'
import { keep } from '@server/base/records'
import { Hono } from 'hono'
import type { RawCartLine } from '@/shop/cart/cart'
import { chooseProduct, describeProduct, findProduct } from './products'

interface CartLine {
  id: string
  userId: string
  productId: string
  skuId: string
  quantity: number
  /** Under which its last pieces came. */
  requestId?: string
}

const line = (id: string, productId: string, skuId: string, quantity: number): CartLine => ({
  id,
  userId: readerId,
  productId,
  skuId,
  quantity,
})

export const cartLines = keep(() => [
  line('901', '5001', '5001-2', 1),
  line('902', '5002', '5002-1', 2),
  line('903', '5005', '', 1),
  line('904', '5004', '5004-3', 1),
])

export const routes = new Hono()

const linesOf = (userId: string) => cartLines.records.filter((one) => one.userId === userId)

function describeLine({ id, productId, skuId, quantity }: CartLine): RawCartLine {
  const product = findProduct(productId)
  const sku = product?.skus.find((one) => one.id === skuId)
  const isChosen = product && Boolean(sku) === product.skus.length > 0
  if (!isChosen) return { id, productId, skuId, quantity, isValid: false, invalidReason: '商品或规格已下架' }
  const { price, stock } = chooseProduct(productId, skuId)
  return {
    id,
    productId,
    skuId,
    quantity,
    product: describeProduct(product),
    sku: sku && { specs: sku.specs },
    unitPrice: price,
    originalPrice: sku ? price : product.originalPrice,
    stock,
    isValid: stock >= quantity,
    invalidReason: stock >= quantity ? undefined : stock ? '库存不足' : sku ? '所选规格已售罄' : '已售罄',
  }
}

const describeCart = (userId: string) => success({ items: linesOf(userId).map(describeLine) })

function findLine(userId: string, id: string): CartLine {
  const found = linesOf(userId).find((one) => one.id === id)
  if (!found) throw new Refusal('购物车商品已变化，请刷新后重试')
  return found
}

routes.get('/shop/cart', (c) => c.json(describeCart(needUser(c).id)))

routes.post('/shop/cart', async (c) => {
  const userId = needUser(c).id
  const body = await readBody(c)
  const [productId, skuId] = [readText(body.productId), readText(body.skuId)]
  const requestId = readText(body.requestId)
  const there = linesOf(userId).find((one) => one.productId === productId && one.skuId === skuId)
  if (requestId && there?.requestId === requestId) return c.json(describeCart(userId))
  const { stock } = chooseProduct(productId, skuId)
  const quantity = (there?.quantity ?? 0) + (readWhole(body.quantity ?? 1, 1, 999) ?? 1)
  if (quantity > stock) throw new Refusal('库存不足')
  if (there) Object.assign(there, { quantity, requestId })
  else cartLines.records.push({ id: crypto.randomUUID(), userId, productId, skuId, quantity, requestId })
  return c.json(describeCart(userId))
})

routes.put('/shop/cart/:id', async (c) => {
  const userId = needUser(c).id
  const found = findLine(userId, c.req.param('id'))
  const quantity = readWhole((await readBody(c)).quantity, 1, 999)
  if (!quantity) throw new Refusal('数量不正确')
  if (quantity > chooseProduct(found.productId, found.skuId).stock) throw new Refusal('库存不足')
  Object.assign(found, { quantity, requestId: undefined }) // whoever has seen the line wants more with the next tap
  return c.json(describeCart(userId))
})

function remove(isGone: (one: CartLine) => boolean): void {
  cartLines.records = cartLines.records.filter((one) => !isGone(one))
}

routes.delete('/shop/cart/:id', (c) => {
  const userId = needUser(c).id
  const found = findLine(userId, c.req.param('id'))
  remove((one) => one === found)
  return c.json(describeCart(userId))
})

routes.delete('/shop/cart', (c) => {
  const userId = needUser(c).id
  remove((one) => one.userId === userId)
  return c.json(success())
})

/** What has been ordered as it lay in the cart leaves it. */
export function takeFromCart(
  userId: string,
  ordered: Pick<CartLine, 'productId' | 'skuId' | 'quantity'>,
): void {
  remove(
    (one) =>
      one.userId === userId &&
      one.productId === ordered.productId &&
      one.skuId === ordered.skuId &&
      one.quantity === ordered.quantity,
  )
}

addPersonalData('orders', 'cart', ownRecords(cartLines))
