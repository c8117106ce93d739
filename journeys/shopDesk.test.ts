import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { keepAlipayShut, payAtCashier } from './cashier'
import { appAddress, openApp, openPage } from './openApp'
import { fill, press, see } from './steps'

/** What the server tells whoever is signed in on this page. */
async function read(page: Page, what: string) {
  const token = await page.evaluate(() => JSON.parse(localStorage.auth_token))
  const headers = { Authorization: `Bearer ${token}` }
  return (await (await page.request.get(new URL(`/api/v1/${what}`, appAddress).href, { headers })).json())
    .data
}

test('a shop ships what is bought, answers its review, takes it back and refunds it; stock and money add up', async () => {
  const shop = await openApp('pkg-merchant/dashboard/index', { visitor: '13800000003' })
  await see(shop, '官方认证 · 营业中')
  const readBooks = async () => ({
    stock: (await read(shop, 'shop/products/5003')).stock,
    sales: (await read(shop, 'merchant-backend/revenue')).totalSales,
  })
  const before = await readBooks()

  const buyer = await openApp('pkg-shop/checkout/index?productId=5003&quantity=1', { visitor: '13800000001' })
  await see(buyer, '实付金额')
  await keepAlipayShut(buyer)
  await Promise.all([buyer.waitForResponse(/\/huifu\/pay$/), press(buyer, /提交订单/)])
  await payAtCashier(buyer, '付款')
  await buyer.waitForURL(/pkg-order\/detail|pay-success/)
  const [{ id }] = await read(shop, 'merchant-backend/orders')
  expect(await readBooks()).toEqual({ stock: before.stock - 1, sales: before.sales + 1280 })

  await shop.reload()
  await press(shop, /笔待发货订单/)
  await shop.getByText(`订单号 ${id.slice(0, 8)}…${id.slice(-4)}`).click()
  await press(shop, '填写运单发货')
  await shop.getByText('请选择快递公司').click()
  await press(shop, '中通快递', 'radio')
  await fill(shop, '物流单号', '78964210359999')
  await shop.reload()
  await press(shop, '确认发货')
  await see(shop, '快件已揽收')

  await openPage(buyer, `/pkg-order/detail/index?id=${id}`)
  await buyer.reload()
  await press(buyer, '确认收货')
  await press(buyer, /去评价|评价晒单/)
  await press(buyer, '2 星', 'radio')
  await fill(buyer, '详细评价', '砚堂有一道暗裂。')
  await press(buyer, '提交评价')
  await see(buyer, '评价成功')

  await openPage(shop, '/pkg-merchant/reviews/index')
  await shop
    .getByRole('article')
    .filter({ hasText: '暗裂' })
    .getByRole('button', { name: '优先回复 ›' })
    .click()
  await fill(shop, '回复内容', '是我们失察，请寄回，全额退还。')
  await press(shop, '发送回复')
  await see(shop, '商家回复：是我们失察')

  await buyer.goto(`${appAddress}pkg-order/detail/index?id=${id}`)
  await press(buyer, /申请售后/)
  await press(buyer, /退货退款/, 'radio')
  await press(buyer, /退款原因/)
  await press(buyer, '商品损坏', 'radio')
  await press(buyer, '提交申请')
  await press(buyer, /查看退货退款：歙砚/, 'link')

  await openPage(shop, '/pkg-merchant/after-sales/index')
  const card = shop.getByRole('article').filter({ hasText: '歙砚' }).filter({ hasText: '客户诉求' })
  await card.getByRole('button', { name: '同意退货' }).click()
  await shop.getByPlaceholder('收件人 电话 省市区详细地址').fill('松烟阁 13800000003 歙县斗山街 18 号')
  await press(shop, '确认并发送')
  await see(shop, '已同意退货')

  await buyer.reload()
  await see(buyer, '歙县斗山街 18 号')
  await press(buyer, /寄出后登记运单号/)
  await fill(buyer, '快递公司', '顺丰速运')
  await fill(buyer, '运单号', 'SF1427009977')
  await press(buyer, '确认登记')
  await see(buyer, '运单已登记，等待商家验收')

  await press(shop, '刷新')
  await press(shop, /待验收/, 'tab')
  await card.getByRole('button', { name: '验收入库并退款' }).click()
  await press(shop, '入库并退款')
  await see(shop, '已入库，退款已提交')
  expect(await readBooks()).toEqual(before)

  await openPage(buyer, `/pkg-order/refund/index?orderId=${id}`)
  await see(buyer, /1,?280\.00/)
  await openPage(buyer, '/pkg-mall/product/reviews?id=5003')
  await see(buyer, '是我们失察')
})
