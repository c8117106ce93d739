import { refuseNext } from '@server/app'
import { readerId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { progressOf } from '@server/courses/learning/progress'
import { afterSales, approveAfterSale, inspectReturn } from '@server/orders/afterSales/afterSales'
import { orders } from '@server/orders/orders'
import { brand } from '@server/workspace/store/brand'
import { screen, within } from '@testing-library/dom'
import { beforeEach, expect, test } from 'vitest'
import { cutRoad } from '@/testing/cutRoad'
import { fill } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

const open = () => visit('/pkg-workspace/managed-store/index')

/** The buttons are disabled while the page does something else. */
async function pressFirst(name: string, role = 'button') {
  const find = () => screen.queryAllByRole<HTMLButtonElement>(role, { name })[0]
  await expect.poll(() => find()?.disabled).toBe(false)
  find().click()
}

beforeEach(() => signIn())

test('an order whose answer is lost is made once; the next one is a new order, and can be cancelled', async () => {
  const before = orders.records.length
  await open()
  await pressFirst('查看详情')
  cutRoad('POST /managed/brand/orders', 'back')
  await pressFirst('建立原平台商品订单')
  await screen.findAllByText(/网络连接失败/)
  await pressFirst('建立原平台商品订单')
  await screen.findAllByText('原订单已建立：待处理')
  expect(orders.records).toHaveLength(before + 1)
  await pressFirst('建立原平台商品订单')
  await expect.poll(() => orders.records.length).toBe(before + 2)

  await pressFirst('关闭')
  await pressFirst('我的订单', 'tab')
  await pressFirst('取消待支付订单')
  await expect
    .poll(() => orders.records.slice(before).map(({ status }) => status))
    .toEqual(['PENDING', 'CANCELLED'])
})

test('the courses come although the products fail, and a chapter is studied on the platform too', async () => {
  refuseNext('GET /managed/brand/products', new Refusal('商品暂不可读'))
  await open()
  await screen.findByText('商品暂不可读')
  await pressFirst('课程', 'tab')
  await pressFirst('查看详情')
  await pressFirst('阅读')
  await pressFirst('标记已学完')
  await screen.findAllByText('原课程学习进度已保存')
  expect(progressOf(readerId, '1002-1')).toMatchObject({ progress: 100, positionSeconds: 0 })
})

test('a brand whose term is over sells nothing, and still takes after-sales', async () => {
  brand.records.operatingStatus = 'EXPIRED_RESTRICTED'
  Object.assign(orders.records.find(({ targetId, userId }) => targetId === '5019' && userId === readerId)!, {
    status: 'COMPLETED',
    createdAt: new Date().toISOString(),
    paidAt: new Date().toISOString(),
  })
  await open()
  await screen.findByText(/品牌服务期已满/)
  await pressFirst('我的订单', 'tab')
  await pressFirst('申请售后')
  await fill('售后原因', '香囊开线')
  await pressFirst('提交原平台售后申请')
  const sheet = within(await screen.findByRole('dialog', { name: '订单售后记录' }))
  await pressFirst('取消申请')
  await sheet.findByText('已取消')
})

test('an order on the second page is received, sent back and refunded', async () => {
  const order = orders.records.find(({ targetId, userId }) => targetId === '5019' && userId === readerId)!
  const time = new Date(Date.now() - 60_000).toISOString()
  Object.assign(order, { status: 'SHIPPED', createdAt: time, paidAt: time, shippedAt: time })
  const newer = { ...order, status: 'CANCELLED', createdAt: new Date().toISOString() } as const
  orders.records = [order, ...Array.from({ length: 10 }, (_, index) => ({ ...newer, id: `newer-${index}` }))]
  await open()
  await pressFirst('我的订单', 'tab')
  await pressFirst('读取下一页订单')
  await pressFirst('确认收货')
  await expect.poll(() => order.status).toBe('COMPLETED')

  await pressFirst('读取下一页订单')
  await pressFirst('申请售后')
  await pressFirst('退货退款', 'radio')
  await fill('售后原因', '香囊开线')
  await pressFirst('提交原平台售后申请')
  await screen.findAllByText('售后申请已交原平台受理')
  const sale = afterSales.records.at(-1)!
  const reopen = async () => {
    const sheet = within(await screen.findByRole('dialog', { name: '订单售后记录' }))
    sheet.getByRole('button', { name: '关闭' }).click()
    screen.getAllByRole('button', { name: '查看售后' }).at(-1)!.click()
  }
  approveAfterSale(sale)
  await reopen()
  await fill('快递公司', '顺丰速运')
  await fill('退货运单', 'SF123456')
  await pressFirst('登记运单')
  await screen.findAllByText('原售后退货运单已登记')
  inspectReturn(sale, true)
  await reopen()
  await screen.findByText('已退款')
})

test('the entry of another app shows nothing of its brand', async () => {
  brand.records.applicationId = 'other'
  await open()
  await screen.findByText('品牌入口与本安装应用登记不符')
  expect(screen.queryByRole('tab')).toBeNull()
})
