import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { keepAlipayShut, payAtCashier } from './cashier'
import { appAddress, openApp, openPage } from './openApp'
import { button, fill, press, see } from './steps'

const circles = 'pkg-circle/circles'
const owner = { visitor: '13800000002' }
const member = { visitor: '13800000005' }
const poet = { visitor: '13800000007' }

async function passAtDesk(page: Page, title: string): Promise<void> {
  const desk = await page.context().browser()!.newPage()
  await desk.goto(new URL('/api/v1/dev/desk', appAddress).href)
  await desk.locator('article', { hasText: title }).getByRole('button').first().click()
  await desk.locator('article', { hasText: new RegExp(`^\\s*${title}`) }).waitFor({ state: 'detached' })
  await desk.close()
}

test('an owner sets rules, which outlast a reload', async () => {
  const page = await openApp(`${circles}/rules?id=110`, owner)
  await press(page, '一键套用模板')
  await see(page, '新增 6 条')
  await press(page, '添加条文')
  await fill(page, '条文', '来的人都要开口。')
  await press(page, '保存')
  await press(page, '第 7 条的条文菜单')
  await press(page, '上移')
  await page.locator('.rule').nth(5).filter({ hasText: '来的人都要开口。' }).waitFor()
  await press(page, '刷屏限制：未限制')
  await press(page, '5 分钟/条')
  await press(page, '保存圈规设置')
  await see(page, '圈规设置已保存')

  await page.reload()
  await see(page, '已设 7 条')
  await button(page, '刷屏限制：5 分钟/条').waitFor()
})

test('a member follows a notification to a warning, appeals, and is found right', async () => {
  const page = await openApp(`${circles}/notifications`, member)
  await press(page, /被警告/)
  await press(page, '我要申诉')
  await fill(page, '申诉理由', '原帖下一行就写明了出自朱注。')
  await page.reload()
  await press(page, '我要申诉')
  await press(page, '提交申诉')
  await see(page, '平台仲裁复核中')

  await passAtDesk(page, '对「论语晨读」警告的申诉')
  await page.reload()
  await see(page, '现有材料不足以认定违规')
})

test('a member checks in, renews, and leaves with the refund that the preview has named', async () => {
  const page = await openApp(`${circles}/detail?id=101`, member)
  await press(page, /签到与等级/)
  await press(page, '查看签到榜')
  await press(page, '立即签到')
  await press(page, '太棒了')
  await button(page, '今日已签到').waitFor()

  await openPage(page, `/${circles}/renew?id=101`)
  await see(page, '老成员专享')
  await keepAlipayShut(page)
  await press(page, '续费一年')
  await button(page, '重新打开支付宝').waitFor()
  await payAtCashier(page, '付款')
  await expect.poll(() => page.url(), { timeout: 20_000 }).toContain('circles/detail?id=101')

  await openPage(page, `/${circles}/my-refunds`)
  await press(page, /退出已加入的圈子/)
  await press(page, '子平命理研习社')
  await see(page, '年费会员 · 已使用 356 天 · 剩余 374 天')
  await press(page, '仍要申请退款')
  await see(page, '确认后预计到账 ¥73.15')
  await press(page, '提交退款申请')
  await press(page, '查看我的退款')
  await see(page, '圈主审核中')

  const office = await openApp(`${circles}/notifications`, owner)
  await press(office, /温知夏申请退出并退款/)
  await office.locator('article', { hasText: '温知夏' }).getByRole('button', { name: '同意退出' }).click()
  await see(office, '已同意退出')
  await passAtDesk(page, '「子平命理研习社」的退款')
  await passAtDesk(page, '支付渠道确认')

  await page.reload()
  await see(page, '退款已完成')
  await see(page, '¥73.15')
  await openPage(page, `/${circles}/renew?id=101`)
  await see(page, '你还不是该圈子成员')
}, 120_000)

test('on an iPhone a year that is over is renewed through Apple', async () => {
  const page = await openApp(`${circles}/renew?id=101`, { ...poet, platform: 'ios' })
  await page.getByRole('checkbox').click()
  await press(page, '通过 Apple 购买 ¥99.00')
  await page.waitForURL(/circles\/detail\?id=101/)
  await openPage(page, `/${circles}/level?id=101`)
  await see(page, '圈内排名')
})
