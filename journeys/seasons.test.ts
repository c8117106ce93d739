import { readFile } from 'node:fs/promises'
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openApp, openPage } from './openApp'
import { press } from './steps'

async function openTools(): Promise<Page> {
  const page = await openApp('paipan')
  await page.locator('[data-path="pages/paipan/index"]').waitFor()
  return page
}

test('a visitor reads the year and the present term, asks about it, and saves its poster', async () => {
  const page = await openTools()
  await page.clock.setFixedTime('2025-07-25T12:00+08:00')
  await openPage(page, '/paipan/wuyunliuqi')
  await page.getByText('2025 · 乙巳年').waitFor()
  await page.getByRole('heading', { name: /四之气\s*当令/ }).waitFor()

  await openPage(page, '/paipan/jieqi')
  await page.getByRole('heading', { name: '大暑', exact: true }).waitFor()
  await page.getByText('三伏：初伏第6天').waitFor()
  await press(page, '节气养生', 'tab')
  await page.getByRole('textbox', { name: '养生问题' }).fill('能吃西瓜吗')
  await press(page, '提问')
  await page.getByText(/^西瓜性凉，大暑/).waitFor()

  await press(page, '节气海报', 'tab')
  await press(page, '讲师版', 'tab')
  await page.getByRole('textbox', { name: '署名' }).fill('云水堂')
  const [download] = await Promise.all([page.waitForEvent('download'), press(page, '保存海报到相册')])
  await page.getByText('海报已保存到相册').waitFor()
  const picture = await readFile(await download.path())
  expect([picture.readUInt32BE(16), picture.readUInt32BE(20)]).toEqual([1500, 2000])
})

test('a bearing is taken by the slider while the sensor is refused, and by the sensor once it is allowed', async () => {
  const page = await openTools()
  // As an iPhone: no without a tap, then yes.
  await page.evaluate(() => {
    const answers = ['denied', 'granted']
    Object.assign(DeviceOrientationEvent, { requestPermission: async () => answers.shift() })
  })
  const readout = () => page.locator('.readout').textContent()
  const pointTo = async (heading: number) => {
    await page.evaluate((alpha) => {
      dispatchEvent(new DeviceOrientationEvent('deviceorientationabsolute', { alpha, absolute: true }))
    }, 360 - heading)
    return readout()
  }

  await openPage(page, '/paipan/luopan')
  await page.getByText('罗盘感应尚未获得允许').waitFor()
  const slider = page.getByRole('slider')
  await slider.fill('345')
  await press(page, '锁定盘面')
  await page.getByText('壬向', { exact: true }).waitFor()
  expect(await slider.isDisabled()).toBe(true)

  await press(page, '开启感应')
  await expect.poll(() => pointTo(90).then(() => slider.count()), { timeout: 10_000 }).toBe(0)
  expect(await readout()).toBe('345.0°正北')
  await press(page, '解除锁定')
  await expect.poll(() => pointTo(90), { timeout: 10_000 }).toBe('90.0°正东')
  // Onward across north, not all the way back.
  expect(await page.locator('.rotor').getAttribute('style')).toContain('rotate(-450deg)')
})
