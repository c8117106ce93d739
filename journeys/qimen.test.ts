import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import type { QimenBoard } from '../src/charts/qimen/qimenBoard'
import type { YinpanBoard } from '../src/charts/qimen/yinpanBoard'
import { signIn } from './openApp'
import {
  answerTo,
  expectQimenPalaces,
  expectYinpanBoard,
  onTop,
  openTool,
  palaceAt,
  patience,
  press,
  readClipboard,
} from './palaceBoards'

const matter = '书院迁址 & 涨租5%，可否'

async function openForm(tool: string, visitor?: string) {
  const page = await openTool(tool, visitor)
  await page.getByPlaceholder('请输入事项(选填)').fill(matter)
  return page
}

async function expectQimenBoard(page: Page, board: QimenBoard) {
  await onTop(page)
    .getByText(`${board.dunType === 'yang' ? '阳' : '阴'}${board.juNumber}局`)
    .waitFor()
  await expectQimenPalaces(page, board, '中门')
}

test('qimen: from the form to the board, a palace, the summary, the history and the report', async () => {
  const page = await openForm('qimen', '13800000001')
  await press(page, '转盘', 'tab')
  await expectQimenBoard(page, await answerTo(page, '/engine/qimen', '开始排盘'))
  await page.getByText('转盘奇门 - 阴阳皆顺 - 拆补 - 门地盘起').waitFor()
  const lastPalace = (await palaceAt(page, 6).boundingBox())!
  expect(lastPalace.y + lastPalace.height).toBeLessThan(812)

  await palaceAt(page, 3).click()
  await page.getByRole('region', { name: '震3宫' }).getByText('青龙相合').waitFor()
  await press(page, '分享')
  await expect
    .poll(() => readClipboard(page), patience)
    .toBe(`奇门遁甲：2026年12月20日17时 阴4局 值符天任 值使生门 · ${matter}`)

  const stepped = await answerTo<QimenBoard>(page, '/engine/qimen', '下一局')
  await expectQimenBoard(page, stepped)
  await press(page, '返回')
  await press(page, '排盘记录')
  await page.getByPlaceholder('搜索所问之事 / 局数 / 值符').fill('2026-12-20')
  await press(page, /阴遁5局 · 转盘 · 大雪/)
  await expectQimenBoard(page, stepped)

  await press(page, 'AI智能解析')
  await page.getByText(`所问「${matter}」`).waitFor()
  const { id } = await answerTo<{ id: string }>(page, '/qimen/save', /生成云竹局书/)
  await page.waitForURL(`**/ai-report?recordId=${id}`)
})

test('yinpan: a visitor lays overlays, saves a stepped ju, signs in and reaches the report of that board', async () => {
  const page = await openForm('yinpan')
  await press(page, /^局数/)
  await press(page, '阴遁4局', 'radio')
  await expectYinpanBoard(page, await answerTo(page, '/engine/yinpan', '开始排盘'))

  await palaceAt(page, 3).click()
  await page.getByRole('dialog', { name: '震3宫 · 宫位详解' }).getByText('青龙相合').waitFor()
  await press(page, '关闭')
  await press(page, '空亡子丑')
  await expect.poll(() => page.locator('[data-palace][aria-current]').count(), patience).toBe(2)
  await press(page, '天门地户')
  await page.locator('[data-branch="子"]').getByText('功曹子').waitFor()
  await press(page, '月神将')
  await page.locator('[data-branch="子"]').getByText('青龙').waitFor()
  await press(page, '移星换斗')
  const turned = page.locator('figure', { hasText: '【顺转1宫】' })
  await turned.locator('[data-palace="8"] .deity').getByText('符').waitFor()

  const stepped = await answerTo<YinpanBoard>(page, '/engine/yinpan', '上局')
  await expectYinpanBoard(page, stepped)
  await press(page, '分享')
  await expect
    .poll(() => readClipboard(page), patience)
    .toContain(`事项：${matter}\n2026年12月20日 17时6分\n时盘·阴遁3局【月将寅】\n四柱：丙午 庚子 戊辰 辛酉\n`)
  await press(page, '保存')
  await page.getByText('已保存到排盘记录').waitFor()
  await press(page, '返回')
  await press(page, '排盘记录')
  await press(page, /时盘·阴遁3局.*起局/)
  await expectYinpanBoard(page, stepped)

  const next = await answerTo<YinpanBoard>(page, '/engine/yinpan', '上局')
  await expectYinpanBoard(page, next)
  await press(page, /生成云竹局书/)
  await signIn(page)
  await expectYinpanBoard(page, next)
  const { id } = await answerTo<{ id: string }>(page, '/yinpan/save', /生成云竹局书/)
  await page.waitForURL(`**/ai-report?recordId=${id}`)
})
