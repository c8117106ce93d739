import { needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { addDeskPanel } from '@server/base/deskPanels'
import { readBody, readText } from '@server/base/readBody'
import { newestFirst } from '@server/base/records'
import { needAccess } from '@server/courses/catalogue/access'
import { resourceVersionOf } from '@server/courses/learning/openLesson'
import { recordProgress } from '@server/courses/learning/progress'
import { afterSales } from '@server/orders/afterSales/afterSales'
import { findOwnOrder, orderRight, orders } from '@server/orders/orders'
import { sendParcel } from '@server/orders/parcels'
import { describeProduct } from '@server/shop/products'
import { type Context, Hono } from 'hono'
import { html } from 'hono/html'
import { brand, isBrandOrder, listBrandCourses, listBrandProducts, needOffered, needTrading } from './brand'

const pageSize = 10

/** Has the platform answer, for the same person. */
const passOn = async (c: Context, method: string, address: string, body?: object) =>
  c.get('server').request(`/api/v1${address}`, {
    method,
    headers: { Authorization: c.req.header('Authorization') ?? '' },
    body: body && JSON.stringify(body),
  })

function needBrandOrder(c: Context, id = c.req.param('id') ?? ''): string {
  if (!isBrandOrder(findOwnOrder(needUser(c).id, id))) throw new Refusal('订单不存在', 404, 404)
  return id
}

function needBrandAfterSale(c: Context): string {
  const sale = afterSales.records.find(({ id }) => id === c.req.param('id'))
  needBrandOrder(c, sale?.orderId ?? '')
  return sale!.id
}

/** The store has no word for money that is on its way back. */
const describeAfterSale = ({ id, status, reason }: (typeof afterSales.records)[number]) => ({
  id,
  status: status === 'PROCESSING' ? 'REFUNDED' : status,
  reason,
})

function needRequestKey({ requestKey }: Record<string, unknown>): string {
  if (!readText(requestKey)) throw new Refusal('缺少请求编号')
  return readText(requestKey)
}

function readChapter(c: Context) {
  const course = needOffered(listBrandCourses(), c.req.param('id'))
  return { course, lesson: needOffered(course.lessons, c.req.param('chapterId')) }
}

const store = new Hono()

store.get('/context', (c) => c.json(success(brand.records)))

store.get('/products', (c) => {
  needTrading()
  return c.json(
    success(
      listBrandProducts()
        .map(describeProduct)
        .map(({ id, title, intro, detail, effectivePrice: price }) => ({ id, title, intro, detail, price })),
    ),
  )
})

store.get('/courses', (c) => {
  needTrading()
  return c.json(
    success(listBrandCourses().map(({ id, title, intro, price }) => ({ id, title, intro, price }))),
  )
})

store.get('/courses/:id/chapters', (c) =>
  c.json(
    success(
      needOffered(listBrandCourses(), c.req.param('id')).lessons.map(({ id, title }) => ({ id, title })),
    ),
  ),
)

store.get('/courses/:id/chapters/:chapterId', (c) =>
  passOn(c, 'GET', `/courses/chapters/${readChapter(c).lesson.id}/content`),
)

store.put('/courses/:id/chapters/:chapterId/progress', (c) => {
  const user = needUser(c)
  const { course, lesson } = readChapter(c)
  needAccess(user, course)
  recordProgress(user.id, lesson.id, {
    resourceVersion: resourceVersionOf(lesson),
    positionSeconds: 0,
    progress: 100,
  })
  return c.json(success())
})

store.get('/orders', (c) => {
  const user = needUser(c)
  const own = orders.records
    .filter((order) => order.userId === user.id && isBrandOrder(order))
    .reverse()
    .sort(newestFirst)
  const rest = own.slice(own.findIndex(({ id }) => id === c.req.query('cursor')) + 1)
  const items = rest.slice(0, pageSize).map((order) => {
    const { id, type, payAmount: amount, status } = sendParcel(order)
    return { id, type, amount, status }
  })
  return c.json(success({ items, nextCursor: rest.length > pageSize ? items.at(-1)?.id : '' }))
})

store.post('/orders', async (c) => {
  needUser(c)
  const body = await readBody(c)
  return passOn(c, 'POST', '/shop/orders', {
    targetId: needOffered(listBrandProducts(), body.productId).id,
    amount: body.quantity ?? 0,
    addressId: body.addressId,
    clientRequestId: needRequestKey(body),
  })
})

store.post('/orders/courses', async (c) => {
  const user = needUser(c)
  const body = await readBody(c)
  const clientRequestId = needRequestKey(body)
  const { id } = needOffered(listBrandCourses(), body.courseId)
  const known = orders.records.find(
    (order) => order.userId === user.id && order.clientRequestId === clientRequestId,
  )
  return c.json(success(known ?? orderRight(user, 'COURSE', id, 1, { clientRequestId })))
})

store.post('/orders/:id/cancel', (c) => passOn(c, 'PUT', `/shop/orders/${needBrandOrder(c)}/cancel`))

store.post('/orders/:id/confirm', (c) => passOn(c, 'POST', `/shop/orders/${needBrandOrder(c)}/confirm`))

store.post('/orders/:id/after-sale', async (c) =>
  passOn(c, 'POST', `/shop/orders/${needBrandOrder(c)}/after-sale`, await readBody(c)),
)

store.get('/orders/:id/after-sales', (c) => {
  const id = needBrandOrder(c)
  const sales = afterSales.records.filter(({ orderId }) => orderId === id).reverse()
  return c.json(success(cutPage(c, sales.map(describeAfterSale), undefined, pageSize)))
})

store.post('/after-sales/:id/cancel', (c) =>
  passOn(c, 'PUT', `/shop/after-sales/${needBrandAfterSale(c)}/cancel`),
)

store.post('/after-sales/:id/return-logistics', async (c) =>
  passOn(c, 'PUT', `/shop/after-sales/${needBrandAfterSale(c)}/return-logistics`, await readBody(c)),
)

export const routes = new Hono().route('/managed/brand', store)

addDeskPanel('品牌服务', () => {
  const isActive = brand.records.operatingStatus === 'ACTIVE'
  return html`<form method="post" action="/api/v1/dev/brand-term">
    <button name="answer" value="${isActive ? 'end' : 'renew'}">${isActive ? '让品牌服务期满' : '为品牌续期'}</button>
  </form>`
})

routes.post('/dev/brand-term', async (c) => {
  brand.records.operatingStatus = (await c.req.parseBody()).answer === 'end' ? 'EXPIRED_RESTRICTED' : 'ACTIVE'
  return c.redirect('/api/v1/dev/desk', 303)
})
