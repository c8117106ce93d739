import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openApp } from './openApp'
import { press } from './steps'

const countReadings = (page: Page) => page.getByText('已点评').filter({ visible: true }).count()

async function correct(page: Page, label: string, text: string) {
  await press(page, '修改出生信息')
  await page.getByRole('textbox', { name: label }).fill(text)
  await press(page, '确定')
}

test('a paid reading is found again after a reload, a second cast and corrections', async () => {
  const page = await openApp('paipan/bazi', { visitor: '13800000001' })
  const expectReadings = (count: number) =>
    expect.poll(() => countReadings(page), { timeout: 10_000 }).toBe(count)
  await press(page, /出生地区/)
  await page.getByPlaceholder('搜索全国城市及地区').fill('西安')
  await page.locator('.chosen').getByText('西安市').waitFor()
  await press(page, '确定')
  await press(page, '开始排盘')
  await page.getByText(/东经108.9度/).waitFor()
  await press(page, /子平格局派/)
  await expectReadings(1)
  await press(page, /盲派/)
  await press(page, '确定')
  await page.getByText('已消耗 30 国学币').waitFor()

  await page.goBack()
  await press(page, '开始排盘')
  await expectReadings(2)
  await correct(page, '区县', '雁塔区')
  await expect.poll(() => new URL(page.url()).searchParams.get('district')).toBe('雁塔区')
  await page.reload()
  await expectReadings(2)

  await correct(page, '城市', '郑州市')
  await press(page, '继续修改')
  await page.getByText('还没请师父看过这张盘').waitFor()
  await page.goBack()
  await press(page, '记录')
  await press(page, /西安市/)
  await expectReadings(2)
})
