import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { keepAlipayShut, payAtCashier } from './cashier'
import { appAddress, openApp, openPage } from './openApp'
import { scan } from './scan'
import { fill, press, see } from './steps'

const course = '子平入门十二讲'

async function signUp(page: Page, phone: string) {
  await page.getByRole('tab', { name: '验证码登录' }).click()
  await fill(page, '手机号', phone)
  await page.getByRole('checkbox').check()
  await Promise.all([page.waitForResponse('**/sms/send'), press(page, '获取验证码')])
  const sent = await page.request.get(new URL(`/api/v1/dev/sms/${phone}/login`, appAddress).href)
  await page.getByRole('textbox', { name: /验证码/ }).fill((await sent.json()).data)
  await press(page, /^登录/)
  await page.locator('[data-path="pkg-auth/login/index"]').last().waitFor({ state: 'detached' })
}

test('an invited station is opened, pins a course and saves a poster; who comes by its code buys, and station and operator earn', async () => {
  const operator = await openApp('pkg-operator/dashboard/index', { visitor: '13800000012' })
  await press(operator, '邀请站长', 'link')
  await press(operator, '链接邀请', 'tab')
  const invitation = await operator.getByText(/join-station/).innerText()

  const master = await openApp(invitation.split('/h5/')[1], { visitor: '13800000007' })
  await fill(master, '分站名称', '晚晴词社')
  await fill(master, '专属推广码', 'WANQING')
  await master.reload()
  await press(master, '确认开通（归属 守拙书友会）')
  await see(master, '正在等待支付结果')
  await payAtCashier(master, '付款')
  await master.waitForURL(/station-home/)
  await master.goBack()
  await press(master, '去站长工作台')
  await press(master, '管理')
  await press(master, '选择首页主推内容')
  await master.getByRole('checkbox', { name: course }).click()
  await press(master, '确认锁定（已选 1）')
  await press(master, '保存')
  await see(master, '1/6')
  await see(master, '/s/WANQING')

  await openPage(master, '/pkg-operator/station-poster/index')
  await press(master, '素雅', 'radio')
  await press(master, '生成海报')
  const [poster] = await Promise.all([master.waitForEvent('download'), press(master, '保存相册')])
  const link = await scan(master, await poster.path())
  expect(link).toBe(`${appAddress}pages/index/index?ref=WANQING`)
  await master.goBack()

  const neighbour = await openApp('s/WANQING')
  await see(neighbour, '站长主推')
  await neighbour.close()

  const visitor = await openApp(link!.slice(appAddress.length))
  await see(visitor, '晚晴词社 · 掌柜严选')
  await visitor.goto(`${appAddress}pkg-auth/login/index`)
  await signUp(visitor, '13900004444')
  await visitor.goto(`${appAddress}pages/index/index`)
  await see(visitor, '晚晴词社 · 掌柜严选')
  await keepAlipayShut(visitor)
  await visitor.locator('.pinned').getByText(course).last().click()
  await press(visitor, /立即(购买|抢购)/)
  await press(visitor, /立即支付/)
  await see(visitor, '重新打开支付宝')
  await payAtCashier(visitor, '付款')

  await press(master, '收益明细', 'link')
  await see(master, '共 1 笔')
  await master.locator('.record-row', { hasText: /课程佣金.*订单金额 ¥199\.00.*\+¥39\.80/ }).waitFor()
  await openPage(master, '/pkg-operator/customers/index')
  await press(master, /墨友4444/)
  await see(master, `购买「${course}」`)

  await operator.goBack()
  await press(operator, '我的团队', 'link')
  await operator.locator('.record-row', { hasText: /晚晴词社.*活跃.*管理奖 3\.98.*¥39\.8/ }).waitFor()
})

test("a ready-made poster and the code are saved as pictures that an album takes, and lead to the master's station", async () => {
  const master = await openApp('pkg-operator/station-materials/index', { visitor: '13800000012' })
  for (const [tab, save] of [
    ['海报', '保存 / 分享'],
    ['推广码', '保存图片'],
  ]) {
    await press(master, tab, 'tab')
    const [picture] = await Promise.all([master.waitForEvent('download'), press(master, save)])
    expect(picture.suggestedFilename()).toMatch(/\.png$/)
    expect(await scan(master, await picture.path())).toBe(`${appAddress}pages/index/index?ref=XILING`)
  }
  // This browser denies the clipboard, as many web views do.
  await press(master, '复制链接')
  await see(master, '链接已复制')
})
