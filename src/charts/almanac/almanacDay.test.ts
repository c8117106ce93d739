import { expect, test, vi } from 'vitest'
import { lunarDayAt } from '@/charts/calendar/lunar'
import { buildAlmanacDay, buildDirections } from './almanacDay'
import { convertEra } from './era'
import { buildFlyingStarGrid } from './flyingStars'
import { rateDayLuck } from './luck'
import { buildMonthGrid, buildYearOverview } from './monthGrid'
import { explainYiJi } from './yiJiExplanations'

const dayAt = (date: string) => {
  const [year, month, day, hour = 12, minute = 0] = date.match(/\d+/g)!.map(Number)
  return buildAlmanacDay({ year, month, day, hour, minute })
}

test('a day in full', () => {
  const { day, almanacRows, huangdiEra, wuxingDress, auspiciousGods } = dayAt('2025-03-08')
  expect(day).toMatchObject({
    solarYearLabel: '二〇二五',
    solarMonthLabel: '三月 MARCH',
    weekday: '星期六',
    lunarYear: '乙巳年 · 属蛇',
    lunarDate: '二月初九',
    ganZhiLine: '岁次 乙巳年 己卯月 丙子日',
    jiRi: '惊蛰后 3 日 · 距春分 12 日',
    chongSha: '冲马(庚午) 煞南',
    zhiShen: '司命(黄道日)',
    ershiba: '氐土貉 · 凶',
    kongWang: '申酉空亡',
    jianChu: '收日',
    jiuXing: '一白水 · 贪狼吉星',
  })
  expect(day.wuxing.map(({ label }) => label).join(' ')).toBe('3木 3火 1土 缺金 1水')
  expect(day.pillars[2]).toMatchObject({
    label: '日柱',
    gan: '丙',
    ganWuxing: 'fire',
    cangGan: ['癸'],
    naYin: '涧下水',
  })
  expect(almanacRows).toHaveLength(17)
  expect(almanacRows[9]).toEqual({ label: '二十八星宿', value: '东方氐土貉-凶', tone: 'bad' })
  expect(huangdiEra).toBe('黄帝纪元 四七二二年')
  expect(wuxingDress.map(({ level, color }) => level + color).join(' ')).toBe(
    '大吉绿色系 次吉红紫色系 小吉黄棕色系 不宜白色系 忌黑蓝色系',
  )
  expect(auspiciousGods.map(({ name, direction }) => name + direction).join(' ')).toBe(
    '喜神西南 福神西北 财神西南 阳贵正西 阴贵西北',
  )
})

test.each([
  ['2025-01-29', '乙巳年 · 属蛇', '岁次 甲辰年'], // New Year before 立春
  ['2026-02-10', '乙巳年 · 属蛇', '岁次 丙午年'], // and after it
])('%s is a day of %s, in %s', (date, lunarYear, pairs) => {
  const { day } = dayAt(date)
  expect(day.lunarYear).toBe(lunarYear)
  expect(day.ganZhiLine).toContain(pairs)
})

test('the year changes at the same minute as its first month', () => {
  expect(dayAt('2026-02-04 03:55').day.ganZhiLine).toBe('岁次 乙巳年 己丑月 己酉日')
  expect(dayAt('2026-02-04 04:10').day.ganZhiLine).toBe('岁次 丙午年 庚寅月 己酉日')
})

test('the mansions have the animals of the books', () => {
  const mansions = Array.from({ length: 28 }, (_, i) => dayAt(`2025-03-${i + 1}`).day.ershiba.slice(0, 3))
  expect(mansions).toEqual(expect.arrayContaining(['胃土雉', '壁水貐']))
})

test('the month changes at the minute of its term', () => {
  expect(dayAt('2025-03-05 16:00').day.ganZhiLine).toBe('岁次 乙巳年 戊寅月 癸酉日')
  expect(dayAt('2025-03-05 16:20').day.ganZhiLine).toBe('岁次 乙巳年 己卯月 癸酉日')
})

test.each([
  ['2025-03-05', '惊蛰', '初候 桃始华'],
  ['2025-03-09', '惊蛰后 4 日 · 距春分 11 日', '初候 桃始华'],
  ['2025-03-10', '惊蛰后 5 日 · 距春分 10 日', '二候 仓庚鸣'],
  ['2025-07-22', '大暑', '初候 腐草为萤'],
  ['2025-07-21', '小暑后 14 日 · 距大暑 1 日', '三候 鹰始鸷'],
  ['2025-12-31', '冬至后 10 日 · 距小寒 5 日', '三候 水泉动'],
])('%s: %s, %s', (date, jiRi, pentad) => {
  const { day, currentPhenology } = dayAt(date)
  expect(day.jiRi).toBe(jiRi)
  expect(`${currentPhenology.phase} ${currentPhenology.name}`).toBe(pentad)
  expect(currentPhenology.desc).toMatch(/。$/)
})

test.each([
  ['2025-01-02', '腊八节5 除夕26 春节27 元宵节41', '小寒3 大寒18 立春32 雨水47'],
  ['2025-12-31', '元旦1 腊八节26 除夕47 春节48', '小寒5 大寒20 立春35 雨水49'],
  ['2025-10-01', '国庆节0 中秋节5 重阳节28 元旦92', '寒露7 霜降22 立冬37 小雪52'],
])('what comes after %s: %s; %s', (date, holidays, terms) => {
  const { holidayCountdowns, solarTermCountdowns } = dayAt(date)
  const list = (items: { name: string; deltaDays: number }[]) =>
    items.map(({ name, deltaDays }) => name + deltaDays).join(' ')
  expect(list(holidayCountdowns)).toBe(holidays)
  expect(list(solarTermCountdowns)).toBe(terms)
})

test('the double hour of the device is marked, on its own day only', () => {
  vi.setSystemTime(new Date(2025, 2, 8, 23, 30))
  const currentAt = (date: string) =>
    dayAt(date)
      .day.hours.filter(({ current }) => current)
      .map(({ name }) => name)
  expect(currentAt('2025-03-08')).toEqual(['子时'])
  expect(currentAt('2025-03-09')).toEqual([])
})

test.each([
  [5, '五黄-廉贞星(土)', '4 9 2 3 5 7 8 1 6'],
  [1, '一白-贪狼星(水)', '9 5 7 8 1 3 4 6 2'],
])('stars around %i', (centre, centerInfo, numbers) => {
  const chart = buildFlyingStarGrid('year', '流年', centre)
  expect(chart.centerInfo).toBe(centerInfo)
  expect(chart.stars.map(({ num }) => num).join(' ')).toBe(numbers)
})

test('directions carry the gods, and the sha drives them out', () => {
  const godDirections = { 喜神: '东北', 福神: '正北', 财神: '东北', 阳贵: '正南', 阴贵: '中' }
  const tags = buildDirections({ godDirections, shaDirection: '南' }).map(({ key, luck, tag }) => [
    key,
    luck,
    tag,
  ])
  expect(tags.filter(([, luck]) => luck !== 'neutral')).toEqual([
    ['N', 'good', '福神'],
    ['NE', 'good', '喜神·财神'],
    ['S', 'bad', '煞方'],
  ])
})

test.each([
  ['平', '吉', 6, 3, 'good'],
  ['成', '凶', 4, 4, 'neutral'],
  ['破', '凶', 2, 6, 'bad'],
  ['收', '', 4, 0, 'good'],
])('%s, god %s, %i against %i: %s', (officer, godLuck, yi, ji, luck) => {
  expect(rateDayLuck({ officer, godLuck, yi: Array(yi).fill(''), ji: Array(ji).fill('') })).toBe(luck)
})

test('activities are explained under all their names', () => {
  const terms = explainYiJi(['嫁娶', '掘井', '纳婿'], ['馀事勿取']).map(({ type, term }) => type + term)
  expect(terms).toEqual(['yi嫁娶', 'yi掘井', 'ji馀事勿取'])
})

test('a month of whole weeks, with its festivals', () => {
  vi.setSystemTime(new Date(2025, 6, 25))
  const { title, cells } = buildMonthGrid(2025, 7)
  expect(title).toBe('2025年 七月 · 乙巳年')
  expect(cells).toHaveLength(35)
  expect(cells[0]).toMatchObject({ solarDay: 29, isCurrentMonth: false })
  expect(cells.find(({ isToday }) => isToday)).toMatchObject({ solarDay: 25, lunarDay: '闰六月' })
  expect(cells.flatMap(({ festival }) => festival ?? []).join(' ')).toContain('小暑')
  expect(buildMonthGrid(2026, 2).cells).toHaveLength(28)
  expect(buildMonthGrid(1922, 7).cells.findIndex(({ isCurrentMonth }) => isCurrentMonth)).toBe(6)
})

test('a year at a glance', async () => {
  const { title, months } = await buildYearOverview(2025)
  expect(title).toBe('2025年 · 乙巳蛇年')
  expect(months.map(({ lunarLabel }) => lunarLabel).join(' ')).toBe(
    '腊月 正月 二月 三月 四月 五月 六月 闰六月 七月 八月 九月 十月',
  )
  expect(months[0]).toMatchObject({ solarTerms: ['小寒', '大寒'], festival: '元旦节' })
  expect(months.every(({ goodDays }) => goodDays > 3 && goodDays < 28)).toBe(true)
})

test('a date in other calendars', () => {
  expect(convertEra({ year: 2025, month: 3, day: 8 })).toMatchObject({
    lunar: '农历 乙巳年二月初九',
    reignEra: '黄帝纪元 4722 年 · 干支第 42 位',
    julianDay: '儒略日 JD 2460743',
    weekday: '星期六',
  })
  // After the lunar new year and before 立春
  expect(convertEra({ year: 2025, month: 2, day: 1 })).toMatchObject({
    lunar: '农历 乙巳年正月初四',
    ganzhiYear: '甲辰年',
  })
  expect(lunarDayAt({ year: 2025, month: 2, day: 1 }).zodiac).toBe('龙')
})
