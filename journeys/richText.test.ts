import type { Page } from 'playwright-core'
import { build, type Rolldown } from 'vite'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { launchBrowser } from '../scripts/chromium.mjs'

let page: Page

// What a browser makes of hostile markup only a browser can tell.
beforeAll(async () => {
  const [{ output }] = (await build({
    logLevel: 'warn',
    build: {
      write: false,
      rolldownOptions: { output: { codeSplitting: false } },
      lib: { entry: 'src/ui/richText/cleanRichText.ts', formats: ['iife'], name: 'richText' },
    },
  })) as Rolldown.RolldownOutput[]
  const browser = await launchBrowser()
  page = await browser.newPage()
  await page.addScriptTag({ content: output[0].code })
})
afterAll(() => page.context().browser()?.close())

const clean = (content: string): Promise<string> =>
  page.evaluate((text) => {
    const place = document.createElement('div')
    place.append(
      (
        window as never as { richText: typeof import('../src/ui/richText/cleanRichText') }
      ).richText.cleanRichText(text),
    )
    return place.innerHTML.replaceAll(' loading="lazy"', '')
  }, content)

test.each([
  ['第一段\r\n\r\n第二段', '<p>第一段</p><p>第二段</p>'],
  ['a < b', '<p>a &lt; b</p>'],
  ['&lt;p&gt;论语&lt;/p&gt;', '<p>论语</p>'],
  ['<p>论<unknown>语</unknown></p>', '<p>论语</p>'],
  [
    'https://a.cn/1.jpg\nhttps://a.cn/2.png?w=1',
    '<p class="pictures"><img src="https://a.cn/1.jpg"></p><p class="pictures"><img src="https://a.cn/2.png?w=1"></p>',
  ],
  ['<img src="https://a.cn/1.jpg" width="900" height="9">', '<img src="https://a.cn/1.jpg">'],
  [
    '<p style="color: red; position: fixed; margin: 8rpx">论</p>',
    '<p style="color: red; margin: calc(var(--rpx) * 8)">论</p>',
  ],
  [
    '<p style="font-size: 9px">论<b style="font-size: larger">语</b></p>',
    '<p style="font-size: max(var(--least-type), 9px)">论<b style="font-size: larger">语</b></p>',
  ],
])('%s is drawn as %s', async (content, html) => {
  expect(await clean(content)).toBe(html)
})

test.each([
  '<script>alert(1)</script>',
  '&lt;script&gt;alert(1)&lt;/script&gt;',
  '<img src="x" onerror="alert(1)">',
  '<img src="data:image/svg+xml,<svg onload=alert(1)>">',
  '<a href="JaVa&#115;cript:alert(1)">论语</a>',
  '<a href=" java\nscript:alert(1)">论语</a>',
  '<svg><a xlink:href="javascript:alert(1)"><text>论语</text></a></svg>',
  '<iframe src="https://evil.cn"></iframe>',
  '<form action="https://evil.cn"><input name="alert"></form>',
  '<p style="background: url(https://evil.cn/alert)">论语</p>',
  '<p style="width: expression(alert(1))">论语</p>',
])('%s does no harm', async (content) => {
  expect(await clean(content)).not.toMatch(/alert|evil|<(iframe|form|svg)/)
})
