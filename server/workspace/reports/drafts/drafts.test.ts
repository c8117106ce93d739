import { castBazi, engines } from '@server/charts/casting'
import type { KeptReport } from '@server/workspace/reports/reports'
import { addressClient, polish } from '@server/workspace/reports/wording'
import { afterEach, expect, test, vi } from 'vitest'
import { normalizeBaziChart } from '@/charts/bazi/baziChart'
import type { BaziQuery } from '@/charts/bazi/baziQuery'
import { toBaziResultData } from '@/charts/bazi/baziResult'
import { workspaceReportTypes } from '@/charts/workbench/result/workspaceReport'
import type { ZiweiAnswer } from '@/charts/ziwei/ziweiChart'
import { draftChapter } from '.'

const births = Array.from({ length: 12 }, (_, i) => ({
  ...{ gender: i % 2 ? '女' : '男', year: 1958 + i * 5, month: i + 1 },
  ...{ day: 3 + i * 2, hour: (i * 7) % 24, minute: 20 },
}))
type Birth = (typeof births)[number]

const showBazi = (birth: Birth) => toBaziResultData(normalizeBaziChart(castBazi(birth)), birth as BaziQuery)

afterEach(() => vi.useRealTimers())

function draftAll(type: string, report: object): string[] {
  const { chapters } = workspaceReportTypes.find(({ key }) => key === type)!
  return chapters.map((chapter) =>
    draftChapter({ inner: {}, ...report } as KeptReport, { ...chapter, body: '' }),
  )
}

test.each<[string, string, (birth: Birth) => unknown]>([
  ['bazi', 'bazi', showBazi],
  [
    'ziwei',
    'bazi',
    (b) => (engines.ziwei({ ...b, y: b.year, m: b.month, d: b.day, nowYear: 2026 }) as ZiweiAnswer).chart,
  ],
  ['qizheng', 'bazi', (birth) => engines.qizheng({ ...birth, longitude: 120, latitude: 30 })],
  ['hepan', 'hepan', (a) => engines.hepan({ a, b: births[5] })],
])('every chart of %s has words of its own for every chapter', (toolKey, type, cast) => {
  const reports = births.map((birth) => draftAll(type, { paipan: { toolKey, data: cast(birth) } }))
  // None begins as the answer to a question that the client does not see.
  expect(reports.flat().filter((text) => text.length < 20 || /undefined|NaN|false|^不是/.test(text))).toEqual(
    [],
  )
  expect(new Set(reports.map(String)).size).toBe(births.length)
})

test("the result page's bazi is read as the engine's own is", () => {
  for (const body of births)
    expect(draftAll('bazi', { paipan: { toolKey: 'bazi', data: showBazi(body) } })).toEqual(
      draftAll('bazi', { inner: { source: { tool: 'bazi', body } } }),
    )
})

test('a report on one year speaks of the year to come in every chapter, month by month', () => {
  vi.setSystemTime(new Date(2026, 10, 1))
  const draftYear = (body: object) =>
    draftAll('liunian', { type: 'liunian', inner: { source: { tool: 'bazi', body } } })
  const [cycle, year, months, , , caution, advice] = draftYear({
    gender: '女',
    year: 1989,
    month: 4,
    day: 22,
    hour: 18,
    minute: 40,
  })
  expect(cycle).toContain('壬申大运')
  expect(year).toMatch(/^2027 年是丁未年.*丁是正财/)
  expect(months).toMatch(/^春：立春后的壬寅月见比肩.*小寒后的癸丑月/s)
  expect(caution).toMatch(/未与日支子相害.*芒种后的丙午月冲日支/s)
  expect(advice).toContain('立冬后的辛亥月')
  expect(
    births.flatMap(draftYear).filter((text) => text.length < 20 || /undefined|NaN|false/.test(text)),
  ).toEqual([])
})

test('rewording leaves alone the words that only hold one that it would change', () => {
  const text = '因此命宫如此造就，命盘上、罗盘上都有，须知迷你屋也是屋。'
  expect(addressClient([text])[0].split('\n')[0]).toBe(text)
})

test('jottings become sentences, and a second rewording explains nothing twice', () => {
  expect(polish('1. 身弱 喜水\n- 秋天好,可动\n\n3.5 成把握？')).toBe(
    '身弱，喜水。秋天好，可动。\n3.5 成把握？',
  )
  const once = addressClient(['此造身弱。', '身弱，你须早睡。'])
  expect(once).toEqual([expect.stringMatching(/^您身弱。.*“身弱”指/s), '身弱，您需要早睡。'])
  expect(addressClient(once)).toEqual(once)
})
