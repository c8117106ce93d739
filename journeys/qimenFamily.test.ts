import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import type { ChuanrenChart } from '../src/charts/chuanren/chuanrenChart'
import type { FeigongChart } from '../src/charts/feigong/feigongChart'
import type { QimenBoard } from '../src/charts/qimen/qimenBoard'
import type { PalaceBoard } from '../src/charts/qimen/yinpanBoard'
import type { ShanxiangChart } from '../src/charts/shanxiang/shanxiangChart'
import type { YinpanMingliResult } from '../src/charts/yinpanMingli/yinpanMingliResult'
import { signIn } from './openApp'
import {
  answerTo,
  expectQimenPalaces,
  expectYinpanBoard,
  onTop,
  openTool,
  outerPalaces,
  palaceAt,
  patience,
  press,
  readClipboard,
  readPalace,
} from './palaceBoards'

const name = '沈 & 5%'

const readTexts = async (page: Page, selector: string) =>
  (await onTop(page).locator(selector).allTextContents()).map((text) => text.replace(/\s/g, ''))

async function expectSummary(page: Page, text: string) {
  await press(page, '分享')
  await expect.poll(() => readClipboard(page), patience).toContain(text)
}

async function expectPalaceLines(page: Page, { palaces }: PalaceBoard) {
  for (const number of outerPalaces) {
    const { shen, maXing, kongWang, tianGan, tianGan2 = '', star, star2, diGan, men } = palaces[number]
    expect(await readPalace(page, number, ['.deity', '.heaven', '.earth'])).toEqual([
      `${shen}${maXing ? '马' : ''}${kongWang ? '◎' : ''}`,
      `${tianGan}${tianGan2}${star[1]}${star2 ? '禽' : ''}`,
      diGan + men[0],
    ])
  }
}

/** On the narrowest phone nothing reaches out of its palace, its place in the ring or its year. */
async function expectToFit(page: Page) {
  await page.setViewportSize({ width: 320, height: 812 })
  const findOverfull = () =>
    onTop(page)
      .locator('[data-palace], [data-palace] .line, .ring-cell, .strip > *')
      .evaluateAll((boxes) =>
        boxes.filter((box) => box.scrollWidth > box.clientWidth + 1).map((box) => box.textContent),
      )
  await expect.poll(findOverfull, patience).toEqual([])
}

test('yangpan: a visitor reads board and luck, finds the chart in the history, signs in and reaches its report', async () => {
  const page = await openTool('yangpan')
  await page.getByPlaceholder('请输入客户名称(选填)').fill(name)
  await press(page, '女', 'tab')
  await press(page, '阳艮阴坤', 'tab')
  const board = await answerTo<QimenBoard>(page, '/paipan/yangpan', '开始排盘')
  await expectQimenPalaces(page, board, '中宫')
  const lastPalace = (await palaceAt(page, 6).boundingBox())!
  expect(lastPalace.y + lastPalace.height).toBeLessThan(812)

  const { daYun } = board.mingli!
  expect(await readTexts(page, '[aria-label="大运"] > *')).toEqual(
    daYun.map((one) => `${one.startYear}${one.gan}${one.ganShiShen}${one.zhi}${one.zhiShiShen}`),
  )
  await press(page, new RegExp(`^${daYun[1].startYear}`), 'tab')
  await page.getByText(`${daYun[1].startYear}-${daYun[1].startYear + 9} 流年`).waitFor()
  expect(await readTexts(page, '[aria-label="大运中的流年"] > *')).toEqual(
    daYun[1].liuNian.map(({ year, gan, zhi }) => `${year}${gan}${zhi}`),
  )
  await palaceAt(page, 3).click()
  await page.getByRole('region', { name: '震三宫' }).getByText(`八神${board.gongs[2].shen}，`).waitFor()
  await expectSummary(
    page,
    `阳盘命理奇门：${name} 1990年01月01日12时生 阳${board.juNumber}局 值符${board.zhiFu}`,
  )
  await press(page, '长生状态')
  await press(page, '地盘九神')
  await expectToFit(page)

  await press(page, '返回')
  await press(page, '排盘记录')
  await page.getByPlaceholder('搜索姓名 / 局数 / 值符').fill(board.zhiFu)
  await press(page, /1990年01月01日 12:00/)
  await press(page, /生成云竹命书/)
  await signIn(page)
  await onTop(page).getByText('转盘 阳艮阴坤 拆补').waitFor()
  await expectQimenPalaces(page, board, '中宫')
  await press(page, 'AI智能解析')
  await page.getByText('眼下的大运').waitFor()
  const { id } = await answerTo<{ id: string }>(page, '/yangpan/save', '保存')
  await page.getByText('已保存到排盘记录').waitFor()
  await press(page, /生成云竹命书/)
  await page.waitForURL(`**/ai-report?recordId=${id}`)
})

test('destiny qimen: a cycle shows its palaces, and a stepped ju reopens as it was saved', async () => {
  const page = await openTool('yinpan-mingli')
  await page.getByPlaceholder('请输入名称(选填)').fill(name)
  await press(page, /^出生时间/)
  await press(page, '确认日期和时间')
  const { qimen, bazi } = await answerTo<YinpanMingliResult>(page, '/engine/yinpan-mingli', '开始排盘')
  await expectYinpanBoard(page, qimen)
  expect(await readTexts(page, '[aria-label="流年"] > *')).toEqual(
    bazi.liuNian.map(
      (one) => `${one.year}${one.gan}${one.shiShen}${one.zhi}${one.shiShenZhi}${one.age + 1}岁`,
    ),
  )

  const [{ year, gan, zhi }] = bazi.daYun
  await press(page, new RegExp(`^${year}`), 'tab')
  await page.getByText(`${year}大运（${gan}${zhi}）落宫高亮`).waitFor()
  expect(gan + zhi).toBe('乙亥')
  for (const number of outerPalaces) {
    const { tianGan, tianGan2, diGan } = qimen.palaces[number]
    const isLit = number === 6 || [tianGan, tianGan2, diGan].includes(gan)
    expect(await palaceAt(page, number).getAttribute('aria-current')).toBe(isLit ? 'true' : null)
  }
  await palaceAt(page, 3).click()
  await page.getByRole('dialog', { name: '震3宫 · 宫位详解' }).waitFor()
  await press(page, '关闭')

  const { qimen: stepped } = await answerTo<YinpanMingliResult>(page, '/engine/yinpan-mingli', '下局')
  expect(stepped.ju.label).not.toBe(qimen.ju.label)
  await expectYinpanBoard(page, stepped)
  await expectSummary(
    page,
    `命主：${name}（男 · 属蛇）\n出生：1990年01月01日 12时0分（农历腊月初五）\n${stepped.ju.label}【月将丑】`,
  )
  await press(page, '保存')
  await page.getByText('已保存到排盘记录').waitFor()
  await press(page, '返回')
  await page.getByRole('button', { name: qimen.ju.label }).waitFor()
  await press(page, new RegExp(stepped.ju.label))
  await expectYinpanBoard(page, stepped)
  await expectToFit(page)
})

test('flying palaces: a drawn number gives the same board from the history', async () => {
  const page = await openTool('feigong')
  await page.getByPlaceholder('如：今日出行方位、此事吉凶').fill(name)
  await press(page, /^随机起局/, 'radio')
  const chart = await answerTo<FeigongChart>(page, '/engine/feigong', '开始排盘')
  for (const number of outerPalaces) {
    const { huangdao, jianchu, men, gan, kongWang } = chart.palaces[number]
    const said = [huangdao.join(''), jianchu.join(''), men, gan, kongWang ? '○' : '']
    expect(await readPalace(page, number, ['.spirits', '.officers', '.door', '.glyph', 'i'])).toEqual(said)
  }
  await palaceAt(page, 4).click()
  await page.getByRole('region', { name: '巽4宫' }).getByText(`${chart.palaces[4].men}居`).waitFor()
  await expectSummary(page, `【飞宫小奇门】\n${chart.aiSummary}\n`)
  await expectToFit(page)

  await press(page, '返回')
  expect(
    await answerTo(page, '/engine/feigong', new RegExp(`青龙落${chart.qinglongZhi} · 随机起局`)),
  ).toEqual(chart)
})

test('threaded qimen: palaces, ring, lessons and transmissions are those of the engine', async () => {
  const page = await openTool('chuanren')
  await page.getByPlaceholder('如：求财、出行、合作…').fill(name)
  await press(page, '自选', 'tab')
  await press(page, /^选择年命/)
  await press(page, '猪', 'radio')
  const chart = await answerTo<ChuanrenChart>(page, '/engine/chuanren', '开始排盘')
  await page.getByText('自选甲子 / 猪（亥）').waitFor()
  await expectPalaceLines(page, chart.qimen)
  expect(await readTexts(page, '[data-branch]')).toEqual(
    [...'卯辰巳寅丑子午未申亥戌酉'].map((branch) => {
      const { dunGan, jiang, zhi, kong, jianChu, house, ma } = chart.outer[branch]
      return `${dunGan}${jiang}${zhi}${kong ? '◎' : ''}${jianChu}${house}${ma ? '马' : ''}`
    }),
  )
  const { sike, sanchuan } = chart.liuren
  expect(await readTexts(page, '.lessons .glyph')).toEqual(
    sike.toReversed().flatMap(({ shang, xia }) => [shang, xia]),
  )
  expect(await readTexts(page, '.transmissions .heaven')).toEqual(
    sanchuan.map(({ zhi, kong }) => zhi + (kong ? '◎' : '')),
  )
  await expectSummary(page, `【奇门穿壬】\n${chart.summary}\n`)
  await expectToFit(page)

  await press(page, '返回')
  expect(await answerTo(page, '/engine/chuanren', /阴遁4局 · 寅将酉时/)).toEqual(chart)
})

test('the done key only leaves a field, and a typed degree takes the place of the 0 that stood there', async () => {
  const page = await openTool('shanxiang')
  await page.getByPlaceholder('请输入客户名称（选填）').fill(name)
  await page.keyboard.press('Enter')
  await page.getByRole('textbox', { name: '山向度数' }).click({ position: { x: 3, y: 9 } })
  await page.keyboard.type('172')
  await page.keyboard.press('Enter')
  await page.getByText('当前角度 172° 对应 子山午向').waitFor()
  expect(await onTop(page).getByRole('button', { name: '山向排盘' }).count()).toBe(1)
})

test('mountain-facing qimen: the degree goes round the compass, and a reopened cast stays one record', async () => {
  const page = await openTool('shanxiang')
  const degree = page.getByRole('textbox', { name: '山向度数' })
  await press(page, '减一度')
  await page.getByText('当前角度 359° 对应 午山子向').waitFor()
  await degree.fill('400')
  expect(await degree.inputValue()).toBe('359')
  await degree.fill('-172')
  const chart = await answerTo<ShanxiangChart>(page, '/engine/shanxiang', '山向排盘')
  await expectPalaceLines(page, chart.chart)
  await palaceAt(page, chart.huangquan.yaoPalace).getByText('黄泉').waitFor()
  expect(await readTexts(page, '.card-gold dt')).toEqual(chart.plainVerdicts.map(({ title }) => title))
  await expectToFit(page)

  await page.clock.setFixedTime(new Date(2026, 11, 21))
  for (let visit = 0; visit < 2; visit++) {
    await press(page, '返回')
    await press(page, '排盘记录')
    const record = /未命名.*子山午向.*2026年用事 · 向172°/
    await expect.poll(() => page.getByRole('button', { name: record }).count(), patience).toBe(1)
    expect(await answerTo(page, '/engine/shanxiang', record)).toEqual(chart)
    await palaceAt(page, 5).waitFor()
  }
})
