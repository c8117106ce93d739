import { expect, test } from 'vitest'
import { openApp } from './openApp'

test('a toast is light on dark, in whatever order the styles have come', async () => {
  const page = await openApp('pkg-order/list/index', { visitor: '13800000001' })
  const colours = async () => {
    await page.getByRole('button', { name: '复制订单号' }).first().click()
    return page
      .locator('.van-toast')
      .last()
      .evaluate((toast) => {
        const { color, backgroundColor } = getComputedStyle(toast)
        return [color, backgroundColor]
      })
  }
  const lightOnDark = ['rgb(255, 255, 255)', 'rgba(56, 49, 43, 0.94)']
  await expect.poll(colours).toEqual(lightOnDark)

  await page.evaluate(() => {
    const sheets = [...document.querySelectorAll<HTMLLinkElement>('link[rel="stylesheet"]')].reverse()
    const loads = sheets.map((sheet) => new Promise((loaded) => sheet.addEventListener('load', loaded)))
    document.head.append(...sheets)
    return Promise.all(loads)
  })
  await expect.poll(colours).toEqual(lightOnDark)
})

test('headings are set in the Song font that the app brings', async () => {
  const page = await openApp()
  const loadedFamilies = () =>
    page.evaluate(() =>
      [...document.fonts].filter(({ status }) => status === 'loaded').map(({ family }) => family),
    )
  await expect.poll(async () => (await loadedFamilies()).join()).toContain('Song Common')
})

test('a heading stays in one line beside its note, also in a larger type', async () => {
  const page = await openApp('pkg-classics/home/index')
  await page.setViewportSize({ width: 320, height: 690 })
  await page.addStyleTag({ content: 'html { font-size: 21px }' })
  const headings = page.locator('.section-title')
  await headings.first().waitFor()
  const broken = await headings.evaluateAll((all) =>
    all.flatMap(({ firstChild }) => {
      const words = document.createRange()
      words.selectNodeContents(firstChild as Node)
      return words.getClientRects().length > 1 ? (firstChild?.textContent ?? '') : []
    }),
  )
  expect(broken).toEqual([])
})

test('the years of a wheel can be read whole in a larger type', async () => {
  const page = await openApp('pkg-paipan/bazi/index')
  await page.setViewportSize({ width: 320, height: 568 })
  await page.addStyleTag({ content: 'html { font-size: 21px }' })
  await page.getByRole('button', { name: /出生时间/ }).click()
  const year = page.locator('.van-picker-column .van-ellipsis', { hasText: '1990年' })
  expect(await year.evaluate((line) => line.scrollWidth - line.clientWidth)).toBe(0)
})
