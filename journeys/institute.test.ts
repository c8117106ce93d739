import type { Page } from 'playwright-core'
import { test } from 'vitest'
import { keepAlipayShut, payAtCashier } from './cashier'
import { appAddress, openApp, openPage } from './openApp'
import { button, press, see } from './steps'

const applicant = { visitor: '13800000002' }

test('a paper is tried, ordered in vain, bought and read to its end', async () => {
  const page = await openApp('pkg-institute/index/index', applicant)
  await keepAlipayShut(page)
  await press(page, /^大师讲堂/)
  await press(page, '同一个问题，孔子为什么给了三个答案', 'link')
  await see(page, '试读结束，购买后阅读全文')

  await page.route('**/shop/orders', (route) => route.fetch().then(() => route.abort()), { times: 1 })
  await press(page, '¥9.9 微信/支付宝购买')
  await see(page, '原现金订单结果未知')
  await press(page, '查看订单中心')
  await button(page, '取消订单').first().click()
  await page.getByText('不想要了').click()
  await press(page, '确认取消')
  await see(page, '已取消')
  await page.goBack()

  await press(page, '¥9.9 微信/支付宝购买')
  await button(page, '重新打开支付宝').waitFor()
  await payAtCashier(page, '付款')
  await see(page, /假如你是第四个去问的/)
})

test('a guest on an iPhone buys a paper through Apple', async () => {
  const page = await openApp('pkg-institute/contents/detail?id=2851', { platform: 'ios' })
  await press(page, '通过 Apple 购买 ¥9.90')
  await see(page, /假如你是第四个去问的/)
})

async function verifyAtDesk(page: Page, title: string) {
  const desk = await page.context().newPage()
  await desk.goto(new URL('/api/v1/dev/desk', appAddress).href)
  await desk.locator('article', { hasText: title }).getByRole('button').first().click()
  await desk.locator('article', { hasText: title }).waitFor({ state: 'detached' })
  await desk.close()
}

test('an applicant is admitted, has a task verified, joins a board group and finds an event', async () => {
  const page = await openApp('pkg-institute/member-apply/index', applicant)
  await page.getByText('我已阅读并同意').click()
  await press(page, '下一步：选择席位')
  await press(page, /^讲席/, 'radio')
  await press(page, '下一步：选择成员身份')
  await press(page, /^潜力讲师/, 'radio')
  await press(page, '下一步：确认申请')
  await press(page, '核对并提交')
  await press(page, '确认提交')
  await press(page, '查看我的会籍中心')
  await see(page, '入会申请审核中，通过后正式生效')

  const secretary = await openApp('pkg-institute/manage/index', { visitor: '13800000013' })
  await secretary.locator('article', { hasText: '沈砚秋' }).getByRole('button', { name: '通过' }).click()
  await press(secretary, /^确[定认]$/)
  await see(secretary, '待确认入会（2）')

  await page.reload()
  await press(page, '提交完成')
  await see(page, '待核验')
  await verifyAtDesk(page, '研究院任务')
  await page.reload()
  await see(page, '大型线下分享')

  await openPage(page, '/pkg-institute/board-groups/index')
  await press(page, '申请加入')
  await page.waitForURL(/circles\/detail/)
  await see(page, /所谈不出此门/)
  await press(page, '申请加入')
  await see(page, /申请已提交/)
  const leader = await openApp('pkg-circle/circles/join-requests?id=board-2891', { visitor: '13800000008' })
  await press(leader, '通过')
  await see(leader, '暂无待审申请')
  await page.goBack()
  await button(page, '进入小组').waitFor()

  await openPage(page, '/institute/events')
  await press(page, '沙龙', 'tab')
  await press(page, '下月 ›')
  await press(page, /《论语》会讲/)
  await see(page, /先齐读白文/)
})
