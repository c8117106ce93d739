import type { Locator } from 'playwright-core'
import { expect, test } from 'vitest'
import { openApp, openPage } from './openApp'
import { button, press } from './steps'

const reader = { visitor: '13800000001' }

/** As an impatient finger does: the second tap falls on what the first has brought. */
async function tapTwice(place: Locator, brought?: Locator) {
  const page = place.page()
  await page.addStyleTag({ content: ':root { --settle: 2s }' }) // a busy machine is slower than the finger
  await place.hover() // once it takes taps
  await page.mouse.down()
  await page.mouse.up()
  await (brought?.waitFor() ?? page.waitForTimeout(180))
  await page.mouse.down()
  await page.mouse.up()
  await page.waitForTimeout(500)
}

test('a second quick tap on the arrow does not go back further', async () => {
  const page = await openApp('pkg-mine/settings/index', reader)
  for (const path of ['pkg-mine/about/index', 'pkg-settings/user-agreement/index']) {
    await openPage(page, `/${path}`)
    await page.locator(`[data-path="${path}"]`).waitFor()
  }
  await tapTwice(button(page, '返回上一页').last())
  expect(page.url()).toContain('pkg-mine/about')
})

test('a second quick tap neither closes what the first has opened, nor presses anything in it', async () => {
  const page = await openApp('pkg-course/detail/index?id=1007', reader)
  const offer = page.getByRole('dialog', { name: '确认购买' })
  await press(page, /^立即购买/) // its code comes with the first tap
  await press(page, '关闭购买面板')
  await offer.waitFor({ state: 'detached' })
  await tapTwice(button(page, /^立即购买/))
  expect(await offer.isVisible()).toBe(true)
})

test('a second quick tap on a choice does not press what lay under it', async () => {
  const page = await openApp(
    'pkg-account/after-sale/index?orderId=7c1d9e4a-3a52-4f18-b6c7-1e5a90d2f018',
    reader,
  )
  await page.getByLabel('退款原因').click()
  await tapTwice(page.getByText('其他原因')) // 提交申请 is below it
  await page.waitForTimeout(1500)
  expect(page.url()).toContain('pkg-account/after-sale/')
})

test('a second quick tap presses nothing on a page that has taken the place of another', async () => {
  const page = await openApp('pkg-circle/circles/preview?id=101', { visitor: '13800000002' })
  await tapTwice(button(page, '进入圈子'), button(page, '发布内容')) // which lies at the same place
  expect(await page.getByRole('dialog').isVisible()).toBe(false)
})

test('a tab that is pressed right after another one opens', async () => {
  const page = await openApp('', reader)
  await page.addStyleTag({ content: ':root { --settle: 5s }' })
  const tab = (name: string) => page.getByRole('link', { name, exact: true }).last()
  await tab('圈子').click()
  await page.locator('[data-path="pages/circles/index"] .bottom-nav').waitFor()
  const place = (await tab('我的').boundingBox())!
  await page.mouse.click(place.x + place.width / 2, place.y + place.height / 2)
  await page.locator('[data-path="pages/profile/index"]').waitFor()
})

test('a second quick press of Enter neither closes what the first has opened, nor opens again what it has closed', async () => {
  const page = await openApp('pkg-mine/settings/index', reader)
  await page.addStyleTag({ content: ':root { --settle: 2s }' })
  const leave = page.getByRole('dialog', { name: '确认退出登录？' })
  const pressTwice = async () => {
    await page.keyboard.press('Enter')
    await page.waitForTimeout(180)
    await page.keyboard.press('Enter')
    await page.waitForTimeout(500)
  }
  await button(page, '退出登录').focus()
  await pressTwice()
  expect(await leave.isVisible()).toBe(true)
  await page.keyboard.press('Tab')
  await page.keyboard.press('Shift+Tab')
  await pressTwice()
  await leave.waitFor({ state: 'detached' })
})
