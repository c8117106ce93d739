import { refuseNext } from '@server/app'
import { Refusal } from '@server/base/answers'
import { orders } from '@server/orders/orders'
import { sendParcel } from '@server/orders/parcels'
import { reviews } from '@server/orders/reviews'
import { screen } from '@testing-library/dom'
import { beforeEach, expect, test } from 'vitest'
import { cutRoad } from '@/testing/cutRoad'
import { fill, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'
import { describeLogisticsStatus, followCarrier, toLogistics } from './logistics'

beforeEach(() => signIn())

const find = (status: string) => orders.records.find((order) => order.status === status)!

test('stored events come newest first, those without a time last', () => {
  const trackingData = [
    { desc: '揽收' },
    { desc: '派送', time: '2026-12-02' },
    { desc: '中转', time: '2026-12-01' },
  ]
  const { tracks } = toLogistics('1', { logistics: { trackingData } })
  expect(tracks.map(({ description }) => description)).toEqual(['派送', '中转', '揽收'])
})

test.each([
  [{ state: '301', tracks: [{}] }, '已签收'],
  [{ state: 2, tracks: [{}] }, '运输中'],
  [{ state: 0, tracks: [{}] }, '待发货'],
  [{ state: '3', tracks: [] }, '待发货'],
  [null, '待发货'],
])('the carrier knows best, when it knows anything: %o', (answer, label) => {
  const stored = toLogistics('1', { order: { status: 'PAID' } })
  expect(describeLogisticsStatus(followCarrier(stored, answer).status).label).toBe(label)
})

test('what is paid for is sent, and can be followed also while the carrier is silent', async () => {
  const order = Object.assign(find('PENDING'), { status: 'PAID', paidAt: new Date().toISOString() })
  expect(sendParcel(order).status).toBe('PAID')
  expect(sendParcel(order, Date.now() + 61_000).status).toBe('SHIPPED')

  refuseNext('GET /shop/logistics/track', new Refusal('快递查询繁忙'))
  await visit(`/pkg-order/logistics/index?orderId=${find('SHIPPED').id}`)
  await screen.findByText('快件已揽收，已加固包装')
  screen.getByText('运输中')
})

test('other stars bring other words, and a refused review stays as it was written', async () => {
  const { id, targetId } = find('COMPLETED')
  await visit(`/pkg-order/review/index?id=${id}`)
  await press('5 星', 'radio')
  await press('包装精美', 'checkbox')
  await press('4 星', 'radio')
  expect(screen.queryByText('包装精美')).toBeNull()
  await press('物流及时', 'checkbox')
  await press('整体满意', 'checkbox')

  refuseNext(`POST /shop/products/${targetId}/reviews`, new Refusal('服务繁忙', 503, 503))
  await press('提交评价')
  await screen.findByText('提交失败，请重试')
  await fill('详细评价', '卷首九图没有裁边')
  await visit(`/pkg-order/review/index?id=${id}`) // reloaded
  await press('提交评价')
  await screen.findByText('评价成功')
  expect(reviews.records.at(-1)).toMatchObject({
    rating: 4,
    content: '【物流及时·整体满意】卷首九图没有裁边',
  })
})

test('a review whose answer was lost is written once', async () => {
  const { id, targetId } = find('COMPLETED')
  await visit(`/pkg-order/review/index?id=${id}`)
  await press('5 星', 'radio')
  cutRoad(`POST /shop/products/${targetId}/reviews`, 'back')
  await press('提交评价')
  await screen.findByText('评价成功')
})

test('a second review of an order is told why it is refused', async () => {
  const { id, targetId, userId } = find('COMPLETED')
  reviews.records.push({ ...reviews.records[0], productId: targetId, orderId: id, userId })
  await visit(`/pkg-order/review/index?id=${id}`)
  await press('5 星', 'radio')
  await press('提交评价')
  await screen.findByText('该订单已评价')
})
