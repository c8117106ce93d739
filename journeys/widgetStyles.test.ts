import { expect, test } from 'vitest'
import { openApp, openPage, signIn } from './openApp'

test('a toast is light on dark, in whatever order the styles have come', async () => {
  const page = await openApp('pkg-auth/login/index')
  await signIn(page)
  await openPage(page, '/pkg-order/list/index')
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
