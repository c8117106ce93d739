import type { Page } from 'playwright-core'
import { expect, test, vi } from 'vitest'
import { listPages } from '../src/pages'
import { appAddress, newPhone, openApp, openPage } from './openApp'

/** Each casts the example of its page; some keep a record only when buttons are pressed. */
const tools: [label: string, page: string, buttons?: string[]][] = [
  ['八字排盘', 'pkg-paipan/bazi/result'],
  ['紫微斗数', 'pkg-paipan/ziwei/result'],
  ['奇门遁甲', 'pkg-paipan/qimen/result'],
  ['阳盘命理', 'pkg-paipan/yangpan/result'],
  ['小六壬', 'pkg-paipan/xiaoliuren/index', ['重新排盘', '开始排盘']],
  ['梅花易数', 'pkg-paipan/meihua/result', ['保存']],
  ['立极尺', 'pkg-paipan/lijichi/result', ['保存']],
  ['姓名解析', 'pkg-paipan2/xingming/result'],
  ['周易起名', 'pkg-paipan2/qiming/result'],
  ['诸葛神数', 'pkg-paipan2/zhuge/result'],
  ['八字合盘', 'pkg-paipan/hepan/result'],
  ['六爻排盘', 'pkg-paipan2/liuyao/result'],
  ['八宅风水', 'pkg-paipan3/bazhai/result'],
  ['玄空飞星', 'pkg-paipan/xuankong/result'],
  ['阴盘奇门', 'pkg-paipan/yinpan/result'],
  ['命理奇门', 'pkg-paipan/yinpan-mingli/result'],
  ['七政四余', 'pkg-paipan/qizheng/result'],
  ['大六壬', 'pkg-paipan/daliuren/result'],
  ['奇门穿壬', 'pkg-paipan/chuanren/result'],
  ['飞宫排盘', 'pkg-paipan/feigong/result'],
  ['太乙神数', 'pkg-paipan/taiyi/result'],
  ['金口诀', 'pkg-paipan/jinkoujue/result', ['保存']],
  ['小成图', 'pkg-paipan/xiaochengtu/result'],
  ['山向奇门', 'pkg-paipan/shanxiang/result'],
]

const pages = await listPages()

async function openFromHub(page: Page, label: string): Promise<void> {
  await page.waitForFunction(() =>
    Object.keys(localStorage).some((key) => /^vexo:.+-(history|records)$/.test(key)),
  )
  await openPage(page, '/paipan/history')
  await page.locator('[data-path="pkg-paipan/history/index"]').getByRole('button', { name: label }).click()
}

test.concurrent.for(tools)(
  'a record of %s reopens from the hub as it was cast',
  async ([label, path, buttons = []], test) => {
    const page = await newPhone({})
    test.onTestFinished(() => page.context().close())
    await page.clock.setFixedTime('2026-12-26T10:06:00+08:00')
    await page.goto(`${appAddress}${path}?${pages.find((one) => one.path === path)?.example.query}`)
    for (const name of buttons) await page.getByRole('button', { name, exact: true }).click()
    await openFromHub(page, label)

    // The page that cast it still lies below the hub.
    const charts = page.locator(`[data-path="${path}"]`)
    await charts.nth(1).waitFor()
    const read = async (index: number) => (await charts.nth(index).textContent())?.replace('已保存', '保存')
    await vi.waitFor(async () => test.expect(await read(1)).toBe(await read(0)), 30_000)
  },
)

test('a record of 数字能量 opens its entry page', async () => {
  const page = await openApp('pkg-paipan2/shuzi/index')
  await page.getByRole('textbox').fill('13800138000')
  await page.getByRole('button', { name: '解读', exact: true }).click()
  await openFromHub(page, '数字能量')
  await expect.poll(() => page.locator('[data-path="pkg-paipan2/shuzi/index"]').count()).toBe(2)
})
