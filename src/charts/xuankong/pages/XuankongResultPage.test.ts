import { fireEvent, screen, waitFor, within } from '@testing-library/dom'
import { expect, onTestFinished, test, vi } from 'vitest'
import { chartReportApi } from '@/charts/reports/chartReportApi'
import { computeHouseChart } from '@/charts/xuankong/houseChart'
import { placeStars } from '@/charts/xuankong/palaceStars'
import { starPairTexts } from '@/charts/xuankong/starPairs'
import { readXuankongParams } from '@/charts/xuankong/xuankongAddress'
import {
  buildXuankongPath,
  loadXuankongRecords,
  type XuankongParams,
} from '@/charts/xuankong/xuankongHistory'
import type { SavedHouseStars } from '@/charts/xuankong/xuankongReport'
import { currentPagePath } from '@/core/navigation/navigation'
import { fill, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

const params: XuankongParams = {
  customer: '100%',
  ...{ year: 2024, month: 7, day: 1, hour: 12, minute: 0 },
  ...{ period: 8, sitting: 1, shuikou: 9, ti: false },
}

test.each([
  [{ day: undefined }, '排盘时间不完整'],
  [{ hour: null }, '排盘时间不完整'],
  [{ month: 2, day: 30 }, '排盘时间不完整'],
  [{ period: 10 }, '大运参数无效'],
  [{ sitting: 24 }, '山向参数无效'],
  [{ sitting: 1.5 }, '山向参数无效'],
  [{ shuikou: -1 }, '水口参数无效'],
])('a payload with %o is refused', (change, text) => {
  expect(() => readXuankongParams({ payload: JSON.stringify({ ...params, ...change }) })).toThrow(text)
})

test('in the yin half of the year only the hour star flies backward', () => {
  const stars = placeStars(computeHouseChart(8, 1, false), params)
  expect(stars[5].times).toEqual({ 年: 3, 月: 1, 日: 1, 时: 6 })
  expect(stars[6].times).toEqual({ 年: 4, 月: 2, 日: 2, 时: 5 })
})

test('a palace is read by its mountain star first; a new name takes the place of the old', async () => {
  const copy = vi.spyOn(navigator.clipboard, 'writeText')
  await visit(buildXuankongPath(params))
  await press(/^4\s*3\s*八/)
  const sheet = await screen.findByRole('dialog', { name: '中宫 · 山星4 向星3 运星八' })
  within(sheet).getByText(`4+3：${starPairTexts['4+3']}`)
  within(sheet).getByText('运星：八白左辅星')
  await press('关闭')

  await press(/客户名称/)
  await fill('客户名称', ' 林宅 ')
  fireEvent.blur(screen.getByRole('textbox'))
  await waitFor(() => expect(currentPagePath()).toBe(buildXuankongPath({ ...params, customer: '林宅' })))
  expect(loadXuankongRecords()).toMatchObject([
    { params: { customer: '林宅' }, summary: '八运 子山午向 下卦 · 双星会向' },
  ])

  await press('分享')
  await screen.findByText('盘面摘要已复制')
  expect(copy.mock.calls[0][0].split('\n').slice(0, 3)).toEqual([
    '【玄空飞星】林宅 · 八运 子山午向 下卦',
    '格局：双星会向 · 水口在辰',
    '山星四入中顺飞 · 向星三入中逆飞',
  ])
})

test('another star time moves the stars of the moment, and leaves the record as it is', async () => {
  vi.setSystemTime(new Date(2025, 1, 10, 12))
  onTestFinished(() => void vi.useRealTimers())
  await visit(buildXuankongPath(params))
  await press(/选择飞星/)
  await screen.findByRole('dialog', { name: '选择飞星时间' })
  await press('选择当前日期和时间')
  await press('确认日期和时间')
  await screen.findByRole('button', { name: /^4\s*3\s*八\s*年\s*2\s*月\s*2/ })
  expect(loadXuankongRecords()).toMatchObject([{ params }])
})

test('a chart of 1863 is shown, but has no report', async () => {
  signIn()
  await visit(buildXuankongPath({ ...params, year: 1863 }))
  await press(/生成云竹宅书/)
  await screen.findByText('宅书支持 1864 至 2100 年，请重新选年')
})

test.each<[string, (saved: Required<SavedHouseStars>) => unknown]>([
  ['another period', ({ basicInfo }) => (basicInfo.yuanYun = 9)],
  ['a palace twice', ({ gongs }) => (gongs[8] = gongs[0])],
  ['one other star', ({ gongs }) => gongs[3].xiangStar++],
])('a server that answers with %s opens no report', async (_, spoil) => {
  const save = chartReportApi.saveXuankongRecord
  vi.spyOn(chartReportApi, 'saveXuankongRecord').mockImplementation(async (request) => {
    const saved = await save<Required<SavedHouseStars>>(request)
    spoil(saved.result!)
    return saved
  })
  signIn()
  await visit(buildXuankongPath(params))
  await press(/生成云竹宅书/)
  await screen.findByText('宅盘与报告数据不一致，暂不能生成宅书')
})
