import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import type { HepanResult } from '../src/charts/hepan/hepanResult'
import type { QizhengChart } from '../src/charts/qizheng/qizhengChart'
import type { ZiweiAnswer } from '../src/charts/ziwei/ziweiChart'
import { openApp } from './openApp'
import { press, see } from './steps'

const squeeze = (text: string) => text.replace(/\s/g, '')

/** What the engine answers to this tap. */
async function castBy<Answer>(page: Page, name: string | RegExp): Promise<Answer> {
  const [response] = await Promise.all([page.waitForResponse(/\/paipan\/engine\//), press(page, name)])
  return (await response.json()).data
}

async function pickCity(page: Page, city: string) {
  await press(page, /^出生地点/)
  await page.getByPlaceholder('搜索全国城市及地区').fill(city)
  await page.locator('.chosen').getByText(`${city}市`).waitFor()
  await press(page, '确定')
  await page.getByRole('dialog').waitFor({ state: 'hidden' })
}

async function copySummary(page: Page): Promise<string> {
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await press(page, '分享')
  await see(page, /已复制$/)
  return page.evaluate(() => navigator.clipboard.readText())
}

test('ziwei: from the form to the board, a palace, the summary, the history and back', async () => {
  const page = await openApp('paipan/ziwei')
  await page.getByRole('textbox', { name: '姓名' }).fill('林&100%')
  await page.getByLabel('公历生日').fill('1988-10-03')
  await press(page, /^辰/, 'radio')
  await pickCity(page, '乌鲁木齐')
  const answer = await castBy<ZiweiAnswer>(page, '开始排盘')
  const { chart } = answer
  await see(page, /^1988年10月3日 07:30 · 真太阳时 05:3\d（乌鲁木齐）$/)

  const board = page.getByRole('group', { name: '十二宫' })
  const cells = board.getByRole('button')
  await cells.nth(11).waitFor()
  expect((await cells.allTextContents()).map(squeeze)).toEqual(
    chart.palaces.map((palace) =>
      squeeze(
        [
          palace.majors.flatMap(({ name, bright, hua }) => [name, bright, hua]).join('') || '空宫',
          ...[...palace.minors, palace.isShen ? '身' : '', palace.liunianAges, palace.xiaoxian],
          ...[palace.boshi, palace.changsheng, ...palace.shensha!, palace.liunian],
          ...[`大限${palace.daxian}`, palace.name, palace.ganzhi],
        ].join(''),
      ),
    ),
  )
  const { y, height } = (await board.boundingBox())!
  expect(y + height).toBeLessThanOrEqual(page.viewportSize()!.height)

  const life = chart.palaces.findIndex(({ name }) => name === '命宫')
  await cells.nth(life).click()
  await see(page, '命宫 三方四正：命宫 · 官禄宫 · 迁移宫 · 财帛宫')
  await cells.nth(life).click()
  await page.getByRole('dialog').getByText(chart.palaces[life].judgment!).waitFor()
  await press(page, '关闭')
  expect(await copySummary(page)).toContain(
    `【紫微排盘】林&100% 女命\n${chart.lunarBirth}\n${chart.wuxingJu}`,
  )

  await press(page, '返回')
  await see(page, '1988-10-03 辰时')
  await press(page, '排盘记录')
  expect(await castBy(page, /乌鲁木齐 · 真太阳时/)).toEqual(answer)
})

test('qizheng: from the form to the wheel, its table, another hour, the summary and the record', async () => {
  const page = await openApp('paipan/qizheng')
  await pickCity(page, '东莞')
  await press(page, '开始排盘')
  await see(page, '该城市暂无经纬度数据，请换主要城市')
  await pickCity(page, '成都')
  const natal = await castBy<QizhengChart>(page, '开始排盘')
  expect(natal.meta).toMatchObject({ longitude: 104.07, latitude: 30.57 })

  const readRows = async () => (await page.locator('tbody tr').allTextContents()).map(squeeze)
  const rowsOf = ({ bodies }: QizhengChart) =>
    bodies.map((body) =>
      [
        ...[body.name, body.category === '四余' ? '余' : '', `${body.palaceZhi}宫${body.lonText}`],
        ...[`${body.mansion}宿${body.mansionDeg.toFixed(1)}°`, body.motion],
        ...[body.huayao || '—', body.dignity, body.role || '—'],
      ].join(''),
    )
  const readWheel = () =>
    page.locator('#qz-wheel').evaluate((canvas: HTMLCanvasElement) => canvas.toDataURL())
  await press(page, '相位', 'tab')
  await expect.poll(readRows).toEqual(rowsOf(natal))
  await expect.poll(async () => (await readWheel()).length).toBeGreaterThan(20_000)
  expect(await copySummary(page)).toContain(`四柱：${natal.meta.ganzhi.join(' ')}`)

  const natalWheel = await readWheel()
  await Promise.all([page.waitForResponse(/\/paipan\/engine\//), press(page, '流年', 'tab')])
  const later = await castBy<QizhengChart>(page, '后一天')
  await expect.poll(readRows).toEqual(rowsOf(later))
  await expect.poll(readWheel).not.toBe(natalWheel)
  await press(page, '放大')
  await expect
    .poll(() => page.locator('#qz-wheel').evaluate((canvas) => canvas.parentElement!.scrollLeft))
    .toBe(84)

  await press(page, '重排')
  expect(await castBy(page, /未填写.*成都市/)).toEqual(natal)
})

test('hepan: from the form to the scores, one of them, the summary and the history', async () => {
  const page = await openApp('paipan/hepan')
  await press(page, /^事业合伙/, 'radio')
  await page.getByRole('region', { name: '乙方' }).getByRole('textbox').fill(' 顾望舒 ')
  const result = await castBy<HepanResult>(page, '开始合盘')
  for (const { label, score } of result.aspects)
    await page.getByRole('button', { name: `${label} ${score}` }).waitFor()
  await press(page, /^决策分工/)
  await page.getByRole('dialog').getByText(result.aspects[1].judgment).waitFor()
  await press(page, '关闭')
  expect(await copySummary(page)).toContain(
    '【八字合盘 · 事业合伙】\n甲方（属猴 甲木） × 顾望舒（属猴 甲木）',
  )

  await press(page, '返回')
  await see(page, '甲方 × 顾望舒')
  await press(page, '排盘记录')
  expect(await castBy(page, /合作合盘/)).toEqual(result)
})
