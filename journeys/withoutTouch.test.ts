import { expect, test } from 'vitest'
import { openApp } from './openApp'
import { see } from './steps'

test('an address is removed with a mouse, or with the keyboard alone', async () => {
  const page = await openApp('pkg-account/addresses/index', { visitor: '13800000001' })
  const row = page.getByRole('listitem').first()
  const remove = row.getByRole('button', { name: /^删除地址/ })
  const question = page.getByRole('dialog')
  await row.hover() // once it takes taps
  const { x, y, width } = (await row.boundingBox())!

  await page.mouse.move(x + width - 60, y + 40)
  await page.mouse.down()
  await page.mouse.move(x + 60, y + 44, { steps: 4 })
  await page.mouse.up()
  await remove.click()
  await question.getByRole('button', { name: '取消' }).click()
  await question.waitFor({ state: 'detached' })
  expect(page.url()).toContain('pkg-account/addresses')

  await row.getByRole('button', { name: /^编辑地址/ }).focus()
  await page.keyboard.press('Tab')
  await expect.poll(() => remove.evaluate((button) => getComputedStyle(button).opacity)).toBe('1')
  await page.keyboard.press('Enter')
  await question.waitFor()
})

test('the channels of the home page are gone through with the keys, and 同城 opens only when it is asked for', async () => {
  const page = await openApp('pages/index/index')
  const tabs = page.getByRole('tablist', { name: '首页内容频道' }).getByRole('tab')
  const local = page.getByRole('tab', { name: '同城' })
  await tabs.first().focus()
  await page.keyboard.press('End')
  await page.keyboard.press('Home')
  for (let step = 0; step < (await tabs.count()); step++) {
    if (await local.evaluate((tab) => tab === document.activeElement)) break
    await page.keyboard.press('ArrowRight')
  }
  expect(page.url()).toContain('pages/index/index')
  await page.keyboard.press('Enter')
  await see(page, '相遇，从身边开始')
})

test('keys that come while the next page is on its way do not reach the one in sight', async () => {
  const page = await openApp('pkg-mine/settings/index', { visitor: '13800000001' })
  const entry = page.getByRole('button', { name: /^修改密码/ })
  await entry.focus()
  let arrive = () => {}
  const arrival = new Promise<void>((resolve) => (arrive = resolve))
  await page.route('**/*.js', async (route) => {
    await arrival
    await route.continue()
  })
  await page.keyboard.press('Enter')
  await page.getByRole('status', { name: '加载中' }).waitFor({ state: 'attached' })
  await page.keyboard.press('Tab')
  expect(await entry.evaluate((button) => button === document.activeElement)).toBe(true)
  arrive()
  await page.waitForURL(/change-password/)
})
