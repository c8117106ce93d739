import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { keepAlipayShut, payAtCashier } from './cashier'
import { approveAtDesk } from './desk'
import { openApp, openPage } from './openApp'
import { fill, see } from './steps'

const reader = { visitor: '13800000001' }
const friend = { visitor: '13800000002' }
const teaOrder = '7c1d9e45-3a52-4f18-b6c7-1e5a90d2f018'
const penOrder = '7c1d9e47-3a52-4f18-b6c7-1e5a90d2f018'
const picture = {
  name: 'proof.png',
  mimeType: 'image/png',
  buffer: Buffer.from(
    'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mP8z8BQDwAEhQGAhKmMIQAAAABJRU5ErkJggg==',
    'base64',
  ),
}

const press = (
  scope: Pick<Page, 'getByRole'>,
  name: string | RegExp,
  role: 'button' | 'radio' | 'tab' | 'link' = 'button',
) => scope.getByRole(role, { name }).first().click()

/** Does now what the desk has under this title, unless its minute has passed meanwhile, and shows the page anew. */
async function hurry(page: Page, title: string) {
  await approveAtDesk(page, title)
  await page.reload()
}

/** Takes the step that leads to the payment, pays, and waits for the page that follows. */
async function payAfter(page: Page, step: () => Promise<void>) {
  await keepAlipayShut(page)
  await Promise.all([page.waitForResponse(/\/huifu\/pay$|\/mini-program-link$/), step()])
  await payAtCashier(page, '付款')
  await page.waitForURL(/pkg-order\/detail|pay-success/)
}

test('a coupon is claimed and spent in the flash sale, and both come back to the cent', async () => {
  const page = await openApp('pkg-mall/home/index', reader)
  await press(page, '查看优惠券权益')
  await press(page, '领券中心', 'tab')
  const coupon = page.getByRole('article', { name: '岁末书香券' })
  await coupon.getByRole('button', { name: '立即领取' }).click()
  await coupon.getByText('剩余 181 张').waitFor()
  await page.getByRole('tab', { name: '未使用4' }).waitFor()

  await page.goBack()
  await press(page, '进入限时秒杀会场', 'link')
  await press(page, /立即抢购：滴天髓/)
  await press(page, '选择优惠券')
  await press(page, /岁末书香券/, 'radio')
  await see(page, '90.20')
  await payAfter(page, () => press(page, '提交订单'))

  const orderId = new URL(page.url()).searchParams.get('id')
  await press(page, /申请退款|申请售后/)
  await press(page, '退款原因')
  await press(page, '不想要了', 'radio')
  await press(page, '提交申请')
  await see(page, '退款金额：¥90.2')
  await openPage(page, `/pkg-order/refund/index?orderId=${orderId}`)
  await hurry(page, '滴天髓')
  await hurry(page, '滴天髓')
  await see(page, '退款处理完成，请核对原支付账户')
  await see(page, '90.20')
  await openPage(page, '/pkg-shop/coupons/index')
  await coupon.getByRole('button', { name: '去使用' }).waitFor()
})

test('a group is opened, and filled by a friend', async () => {
  const page = await openApp('pkg-shop/group-buy/index', reader)
  await press(page.getByRole('article', { name: /论语集注/ }), '开新团')
  await payAfter(page, () => press(page, '¥79 开新团'))
  await openPage(page, '/pkg-shop/group-buy/index')
  await press(page, '我的拼团', 'tab')
  await press(page.getByRole('link', { name: /论语集注.*拼团中/ }), '邀请好友')
  await see(page, '还差 1 人成团')

  const other = await openApp('pkg-shop/group-buy/detail?id=1301', friend)
  await payAfter(other, () => press(other, '去参团：林砚的团'))

  await page.reload()
  await press(page, '我的拼团', 'tab')
  await press(page, /论语集注.*已成团/, 'link')
  await page.getByRole('img', { name: '2 人团，已有 2 人' }).filter({ hasText: '沈' }).waitFor()
  await see(page, '恭喜您，已成功拼团！')
})

test('an invoice is asked for, issued, and is a file', async () => {
  const page = await openApp('pkg-order/list/index', reader)
  await press(page, '开发票')
  await press(page, /周易本义/, 'radio')
  await press(page, '企业发票', 'radio')
  await fill(page, '公司名称', '杭州听雨楼文化有限公司')
  await press(page, '提交申请 ¥468')
  await see(page, '请输入税号')
  await fill(page, '税号', '91330106MA00000Y2K')
  await press(page, '提交申请 ¥468')
  await see(page, '税号：91330106MA00000Y2K')

  await hurry(page, '发票申请')
  await press(page, '已申请', 'tab')
  const card = page.getByRole('article').filter({ hasText: '听雨楼' })
  const [answer] = await Promise.all([page.waitForResponse(/invoice-files/), press(card, '下载')])
  expect(await (await page.request.get(answer.url())).text()).toMatch(/^%PDF-.*%%EOF\n$/s)
})

test('tea is sent back with a picture, through a reload, and refunded after its inspection', async () => {
  const page = await openApp(`pkg-order/detail/index?id=${teaOrder}`, reader)
  await press(page, '申请售后')
  await press(page, '退货退款', 'radio')
  await press(page, '退款原因')
  await press(page, '商品损坏', 'radio')
  await fill(page, '问题描述', '茶罐瘪了，封口也开了')
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), press(page, '添加凭证')])
  await chooser.setFiles(picture)
  await page.getByRole('button', { name: '查看图片 1' }).waitFor()
  await page.reload()
  await page.getByRole('button', { name: '提交申请' }).dblclick()
  await press(page, /查看退货退款：正岩肉桂/, 'link')
  await see(page, '商品损坏；茶罐瘪了，封口也开了')
  await page.getByRole('button', { name: '查看图片 1' }).waitFor()

  await hurry(page, '正岩肉桂')
  await see(page, '武夷山市')
  await press(page, '寄出后登记运单号')
  await fill(page, '快递公司', '顺丰速运')
  await fill(page, '运单号', 'SF1427009988')
  await press(page, '确认登记')
  await see(page, '运单已登记，等待商家验收')
  await hurry(page, '正岩肉桂')
  await hurry(page, '正岩肉桂')
  await see(page, '退款已原路返回')
  await see(page, '¥198')
})

test('a pen is exchanged for another kind, and a refusal is disputed', async () => {
  const page = await openApp(`pkg-order/detail/index?id=${penOrder}`, reader)
  await press(page, '申请换货')
  await press(page, '换其他规格', 'radio')
  await press(page, '提交换货申请')
  await see(page, '请选择新规格')
  await page.getByRole('radiogroup').last().getByRole('radio').first().click()
  await press(page, '换货原因')
  await press(page, '尺寸不符', 'radio')
  await press(page, '提交换货申请')
  await press(page, /查看换货：宣城紫毫/, 'link')
  await see(page, '换货方式：换其他规格（')
  await hurry(page, '宣城紫毫')
  await hurry(page, '宣城紫毫')
  await see(page, '本次售后事项已完成')

  await page.goBack()
  await press(page, '查看原因')
  await press(page, '我要申诉')
  await press(page, '商品不符', 'radio')
  await fill(page, '问题描述', '页面没有写明是生宣')
  await fill(page, '期望解决方案', '退回未裁的九十张')
  await press(page, '提交申诉')
  await page.getByRole('link', { name: /商品不符：净皮宣纸/ }).waitFor()
  await hurry(page, '净皮宣纸')
  await press(page, /商品不符：净皮宣纸/, 'link')
  await see(page, '退回未裁的九十张')
  await page.getByRole('heading', { name: '已解决' }).waitFor()
})
