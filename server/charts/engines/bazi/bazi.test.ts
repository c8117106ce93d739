import { expect, test } from 'vitest'
import { castBazi } from './castBazi'
import { findRelations } from './relations'
import { reverseBazi } from './reverseBazi'
import { findShenSha } from './shenSha'

const pairs = (text: string) => text.split(' ').map(([gan, zhi]) => ({ gan, zhi }))

function cast(moment: string, options = {}) {
  const [year, month, day, hour, minute] = moment.match(/\d+/g)!.map(Number)
  const chart = castBazi({ gender: '男', year, month, day, hour, minute, ...options })
  const pillars = Object.values(chart.siZhu).map(({ gan, zhi }) => gan + zhi)
  return { ...chart, pillars: pillars.join(' ') }
}

test('a whole chart, worked out by hand: a man, 2024-02-10 10:30', () => {
  const chart = cast('2024-02-10 10:30')
  expect(chart.pillars).toBe('甲辰 丙寅 甲辰 己巳')
  expect(chart.siZhu.yue).toEqual({
    gan: '丙',
    zhi: '寅',
    ganShiShen: '食神',
    zhiShiShen: '比肩',
    cangGan: [
      { gan: '甲', shiShen: '比肩' },
      { gan: '丙', shiShen: '食神' },
      { gan: '戊', shiShen: '偏财' },
    ],
    nayin: '炉中火',
    xingYun: '临官',
  })
  expect(chart.siZhu.ri).toMatchObject({ ganShiShen: '日元', zhiShiShen: '偏财', xingYun: '衰' })
  expect(chart).toMatchObject({
    kongWang: '寅卯',
    shengXiao: '龙',
    lunarDate: '甲辰年正月初一',
    taiYuan: { gan: '丁', zhi: '巳', nayin: '沙中土' },
    mingGong: { gan: '甲', zhi: '戌' },
    geJu: { name: '建禄格' },
    taiYangShi: null,
  })
  // 木 rules the 寅 month and generates 火; 水 rests, 金 is caught, 土 is dead.
  const { mu, huo, shui, jin, tu } = chart.wuXingEnergy
  expect([mu, huo, shui, jin, tu]).toEqual([mu, huo, shui, jin, tu].toSorted((a, b) => b - a))
})

test.each([
  // 23 days, 23 hours and 53 minutes to 惊蛰
  ['2024-02-10 10:30', '男', '出生后7年11个月29天起运，2032年2月8日交运', '丁卯 2032-2041 9岁'],
  // 6 days, 16 hours and 5 minutes to 小暑
  ['2025-06-30 12:00', '女', '出生后2年2个月20天起运，2027年9月19日交运', '癸未 2027-2036 3岁'],
  // 24 days, 21 hours and 4 minutes since 芒种
  ['2025-06-30 15:00', '男', '出生后8年3个月15天起运，2033年10月15日交运', '辛巳 2033-2042 9岁'],
])('luck of %s, %s: %s', (moment, gender, desc, cycle) => {
  const { qiYun } = cast(moment, { gender })
  const [first] = qiYun.daYun
  expect(qiYun.desc).toBe(desc)
  expect(`${first.tianGan}${first.diZhi} ${first.startYear}-${first.endYear} ${first.startAge}岁`).toBe(cycle)
  expect(qiYun.daYun.map(({ liuNian }) => liuNian.length)).toEqual(Array(10).fill(10))
})

test('flow years carry their pair, ten gods and age', () => {
  const [{ liuNian }] = cast('2024-02-10 10:30').qiYun.daYun
  expect(liuNian[0]).toEqual({ year: 2032, ganZhi: '壬子', ganShiShen: '偏印', zhiShiShen: '正印', age: 9 })
})

test.each([
  ['the late zi hour opens the next day', '2000-01-01 23:30', {}, '己卯 丙子 己未 甲子'],
  ['or closes its own', '2000-01-01 23:30', { ziShiMode: 'modern' }, '己卯 丙子 戊午 甲子'],
  ['noon by the clock', '2025-03-22 11:05', { city: '北京' }, '乙巳 己卯 庚寅 壬午'],
  [
    'is earlier by the Sun',
    '2025-03-22 11:05',
    { city: '北京市', useTrueSolarTime: true },
    '乙巳 己卯 庚寅 辛巳',
  ],
  ['summer time', '1988-07-01 11:30', { useDaylightSaving: true }, '戊辰 戊午 丁巳 乙巳'],
  [
    'summer time abroad',
    '1988-07-01 11:30',
    { city: '旧金山', useDaylightSaving: true },
    '戊辰 戊午 丁巳 乙巳',
  ],
  ['before 立春 in New York', '2024-02-04 03:20', { city: '纽约州' }, '癸卯 乙丑 戊戌 甲寅'],
  ['after it', '2024-02-04 03:35', { city: '纽约州' }, '甲辰 丙寅 戊戌 甲寅'],
  [
    'with Beijing time',
    '2024-02-04 03:35',
    { city: '纽约州', convertToBeijing: true },
    '甲辰 丙寅 戊戌 庚申',
  ],
])('%s: %s', (_, moment, options, pillars) => {
  expect(cast(moment, options).pillars).toBe(pillars)
})

test.each([
  [{ day: 9, hour: 20, city: '纽约', convertToBeijing: true }, '癸卯年腊月三十'],
  [{ day: 10, hour: 0, useDaylightSaving: true }, '甲辰年正月初一'],
])('the lunar date names the day that was given: %o', (birth, lunarDate) => {
  expect(castBazi({ gender: '男', year: 2024, month: 2, minute: 30, ...birth }).lunarDate).toBe(lunarDate)
})

test.each([
  ['2025-05-09 12:00', '建禄格'], // 戊 in the 巳 month
  ['2025-06-08 12:00', '羊刃格'], // 戊 in the 午 month
  ['2025-06-09 12:00', '建禄格'], // 己 in the 午 month
  ['2025-09-18 12:00', '羊刃格'], // 庚 in the 酉 month
  ['2025-02-15 12:00', '月劫格'], // 乙 in the 寅 month
])('the pattern of %s: %s', (moment, name) => expect(cast(moment).geJu).toEqual({ name }))

test('summer time abroad is taken off once, whether the person or the time zone tells of it', () => {
  const at = (useDaylightSaving: boolean) =>
    cast('1988-07-01 11:30', { city: '旧金山', useTrueSolarTime: true, useDaylightSaving }).taiYangShi
  for (const isTold of [true, false])
    expect(at(isTold)).toMatchObject({ adjustedHour: 10, adjustedMinute: 16 })
})

test('true solar time says what it did', () => {
  const at = (city: string) => cast('2025-03-22 12:00', { city, useTrueSolarTime: true }).taiYangShi
  expect(at('北京')).toEqual({ adjustedHour: 11, adjustedMinute: 38, desc: '东经116.4度，比钟表慢22分' })
  expect(at('桃花源')).toEqual({ adjustedHour: 12, adjustedMinute: 0, desc: '出生地经度未知，未作校正' })

  const inSummer = { useTrueSolarTime: true, useDaylightSaving: true }
  expect(cast('1988-08-08 23:30', { city: '成都', ...inSummer }).taiYangShi).toEqual({
    adjustedHour: 21,
    adjustedMinute: 21,
    desc: '东经104.1度，比钟表慢129分，含夏令时',
  })
  expect(cast('1988-08-08 23:30', inSummer).taiYangShi?.desc).toBe('出生地经度未知，只扣除夏令时')
})

test.each([
  [
    '甲子 己丑 庚午 丁未',
    { ganHe: '甲己合土', liuHe: '子丑合土 午未合土', liuChong: '子午冲 丑未冲', liuHai: '子未害 丑午害' },
  ],
  ['丙申 辛丑 壬子 甲辰', { ganHe: '丙辛合水', sanHe: '申子辰三合水局', xiangPo: '辰丑破' }],
  ['丙寅 癸巳 甲申 壬申', { sanXing: '寅巳申三刑', liuHe: '巳申合水', liuChong: '寅申冲', liuHai: '寅巳害' }],
  [
    '戊辰 甲寅 乙卯 庚辰',
    { ganHe: '乙庚合金', sanHui: '寅卯辰三会木局', ziXing: '辰辰自刑', liuHai: '卯辰害' },
  ],
])('relations of %s', (pillars, expected) => {
  const found = Object.entries(findRelations(pairs(pillars))).filter(([, texts]) => texts.length)
  expect(Object.fromEntries(found.map(([name, texts]) => [name, texts.join(' ')]))).toMatchObject(expected)
})

test('the stars of a chart', () => {
  const [nian, yue, ri, shi] = pairs('甲子 丙寅 庚午 丁丑')
  const stars = findShenSha({ nian, yue, ri, shi })
  const namesAt = (pillar: string) => stars.filter((star) => star.pillar === pillar).map(({ name }) => name)
  expect(namesAt('nian')).toEqual(['太极贵人'])
  expect(namesAt('yue')).toEqual(['月德贵人', '太极贵人', '驿马', '孤辰'])
  expect(namesAt('ri')).toEqual(['太极贵人'])
  expect(namesAt('shi')).toEqual(['天德贵人', '天乙贵人', '天医'])
})

test.each([
  ['甲辰 丙寅 甲辰 己巳', 'traditional', '1964-2-25 2024-2-10'],
  ['己卯 丙子 己未 甲子', 'traditional', '2000-1-1 2000-1-2'],
  ['己卯 丙子 戊午 甲子', 'modern', '2000-1-1'],
  ['甲辰 丙寅 戊戌 庚申', 'traditional', '1904-3-5 1964-2-19 2024-2-4'],
  ['甲辰 甲寅 甲辰 己巳', 'traditional', ''],
])('the dates of %s', (pillars, ziShiMode, dates) => {
  const [year, month, day, hour] = pillars.split(' ')
  const { candidates } = reverseBazi({ year, month, day, hour, ziShiMode }, 2026)
  expect(candidates.map(({ year, month, day }) => `${year}-${month}-${day}`).join(' ')).toBe(dates)
  for (const { hours, ...date } of candidates)
    for (const { hour, minutes } of hours)
      for (const minute of [minutes[0], minutes.at(-1)])
        expect(cast(Object.values({ ...date, hour, minute }).join('-'), { ziShiMode }).pillars).toBe(pillars)
})
