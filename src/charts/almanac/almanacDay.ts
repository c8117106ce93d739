import { getEnglishMonthName, getMonthName, weekdayNames } from '@/charts/calendar/dateNames'
import { type LunarDay, lunarDayAt, type SolarTermMoment } from '@/charts/calendar/lunar'
import {
  branchElements,
  earthlyBranches,
  fiveElements,
  stemElements,
  zodiacAnimals,
} from '@/charts/calendar/stemsBranches'
import { toDayNumber, toWallClock, type WallClock } from '@/charts/calendar/wallClock'
import { twoDigits } from '@/core/format'
import { type CountdownItem, upcomingHolidays, upcomingSolarTerms } from './countdowns'
import { type ElementKey, elementKey, elementKeys, elementNames } from './elements'
import { buildFlyingStarCharts, type FlyingStarChart, getStarLuck } from './flyingStars'
import type { Luck } from './luck'
import { pentadsByTerm } from './pentads'
import { getDoubleHour } from './todayAlmanac'
import { explainYiJi, type YiJiExplanation } from './yiJiExplanations'

/** All that the perpetual calendar shows of one day. */
export interface AlmanacDayModel {
  day: AlmanacDaySummary
  almanacRows: AlmanacRow[]
  flyingStarCharts: FlyingStarChart[]
  auspiciousGods: AuspiciousGod[]
  wuxingDress: DressColour[]
  vernacularYiJi: YiJiExplanation[]
  holidayCountdowns: CountdownItem[]
  solarTermCountdowns: CountdownItem[]
  currentPhenology: PhenologyInfo
  /** "黄帝纪元 四七二二年" */
  huangdiEra: string
  hourOmens: { name: string; meaning: string }[]
}

export interface AuspiciousGod {
  name: string
  direction: string
}

export interface AlmanacDaySummary {
  /** "二〇二五" */
  solarYearLabel: string
  /** "三月 MARCH" */
  solarMonthLabel: string
  solarDayNum: string
  weekday: string
  /** "乙巳年 · 属蛇" */
  lunarYear: string
  /** "正月初一" */
  lunarDate: string
  ganZhiLine: string
  /** "立春后 3 日 · 距雨水 12 日" */
  jiRi: string
  pillars: DayPillar[]
  yi: { text: string }[]
  ji: { text: string }[]
  /** "冲马(甲午) 煞南" */
  chongSha: string
  /** "青龙(黄道日)" */
  zhiShen: string
  wuxing: ElementCount[]
  jiShen: string
  xiongShen: string
  hours: HourLuck[]
  directions: DirectionCell[]
  /** "角木蛟 · 吉" */
  ershiba: string
  kongWang: string
  taiShen: string
  pengZu: string[]
  jianChu: string
  /** "一白水 · 贪狼吉星" */
  jiuXing: string
}

export interface DayPillar {
  label: string
  gan: string
  zhi: string
  ganWuxing: ElementKey
  zhiWuxing: ElementKey
  ganShiShen: string
  cangGan: string[]
  naYin: string
}

export interface ElementCount {
  wuxing: ElementKey
  value: number
  /** "2木" or "缺木" */
  label: string
}

export interface HourLuck {
  name: string
  range: string
  ganzhi: string
  luck: Luck
  note: string
  /** The double hour in which the device is now. */
  current: boolean
}

export interface DirectionCell {
  name: string
  key: string
  luck: Luck
  /** "喜神·财神" or "煞方" */
  tag?: string
}

export interface DressColour {
  level: string
  color: string
  wuxing: ElementKey
  luck: Luck
  note: string
}

export interface PhenologyInfo {
  term: string
  phase: string
  name: string
  desc: string
}

export interface AlmanacRow {
  label: string
  value: string
  tone?: 'good' | 'bad'
  /** Takes the whole width. */
  wide?: boolean
}

const bodyOmens = [
  { name: '眼跳', meaning: '左主客至，右主官非' },
  { name: '耳鸣', meaning: '左主大吉，右主酒食' },
  { name: '耳热', meaning: '主有口舌词讼之事' },
  { name: '面热', meaning: '主有官非口舌之事' },
  { name: '肉颤', meaning: '主有大吉喜庆之事' },
  { name: '心惊', meaning: '主有恶人占身大凶' },
  { name: '喷嚏', meaning: '主有虚惊反得吉利' },
  { name: '衣留', meaning: '主有喜事得财大吉' },
]

export const toChineseDigits = (value: number) =>
  String(value).replace(/\d/g, (digit) => '〇一二三四五六七八九'[Number(digit)])

/** "三月初八" */
export const describeLunarDate = ({ monthName, dayName }: LunarDay) => `${monthName}月${dayName}`

/** "乙巳年 · 属蛇": the year of the lunar date, which begins on 正月初一 and not with 立春. */
export function describeLunarYear({ lunarYearPair }: LunarDay): string {
  return `${lunarYearPair}年 · 属${zodiacAnimals[earthlyBranches.indexOf(lunarYearPair[1])]}`
}

/** "冲马(甲午) 煞南" */
export const describeClash = ({ clash, shaDirection }: LunarDay) =>
  `冲${clash.animal}(${clash.gan}${clash.zhi}) 煞${shaDirection}`

/** The time of day decides the hour's pillar and star and, on the day of a term, the month. */
export function buildAlmanacDay(moment: Date | WallClock): AlmanacDayModel {
  const date = toWallClock(moment)
  const lunarDay = lunarDayAt(date)
  const day = summarize(lunarDay)
  const directions = lunarDay.godDirections
  return {
    day,
    almanacRows: buildAlmanacRows(lunarDay, day),
    flyingStarCharts: buildFlyingStarCharts(lunarDay),
    auspiciousGods: Object.entries(directions).map(([name, direction]) => ({ name, direction })),
    wuxingDress: buildDressColours(lunarDay),
    vernacularYiJi: explainYiJi(lunarDay.yi, lunarDay.ji),
    holidayCountdowns: upcomingHolidays(date),
    solarTermCountdowns: upcomingSolarTerms(lunarDay),
    currentPhenology: findPhenology(lunarDay),
    huangdiEra: `黄帝纪元 ${toChineseDigits(date.year + 2697)}年`,
    hourOmens: bodyOmens,
  }
}

function summarize(day: LunarDay): AlmanacDaySummary {
  const { solar, yearPair, mansion, pillars } = day
  return {
    solarYearLabel: toChineseDigits(solar.year),
    solarMonthLabel: `${getMonthName(solar.month)} ${getEnglishMonthName(solar.month)}`,
    solarDayNum: String(solar.day),
    weekday: `星期${weekdayNames[day.weekday]}`,
    lunarYear: describeLunarYear(day),
    lunarDate: describeLunarDate(day),
    ganZhiLine: `岁次 ${yearPair}年 ${day.monthPair}月 ${day.dayPair}日`,
    jiRi: describeTermPosition(day),
    pillars: buildDayPillars(day),
    yi: day.yi.map((text) => ({ text })),
    ji: day.ji.map((text) => ({ text })),
    chongSha: describeClash(day),
    zhiShen: `${day.god}(${day.godKind}日)`,
    wuxing: countElements(day),
    jiShen: day.goodGods.slice(0, 6).join(' '),
    xiongShen: day.badGods.slice(0, 6).join(' '),
    hours: buildHourLuck(day),
    directions: buildDirections(day),
    ershiba: `${mansion.name}${mansion.element}${mansion.animal} · ${mansion.luck}`,
    kongWang: `${pillars[2].void}空亡`,
    taiShen: day.foetusGod,
    pengZu: day.pengZu.filter(Boolean),
    jianChu: `${day.officer}日`,
    jiuXing: `${describeStar(day)}${getStarLuck(day.dayStar)}星`,
  }
}

/** "一白水 · 贪狼" */
function describeStar({ dayStar }: LunarDay): string {
  return `${dayStar.number}${dayStar.colour}${dayStar.element} · ${dayStar.name}`
}

/** The last solar term on or before the day and the first after it, with the whole days to them. */
function findTermsAround(day: LunarDay): {
  prev: SolarTermMoment
  next: SolarTermMoment
  passed: number
  left: number
} {
  const today = toDayNumber(day.solar)
  const terms = day.solarTerms
  const i = terms.findIndex((term) => toDayNumber(term) > today)
  const [prev, next] = [terms[i - 1], terms[i]]
  return { prev, next, passed: today - toDayNumber(prev), left: toDayNumber(next) - today }
}

function describeTermPosition(day: LunarDay): string {
  const { prev, next, passed, left } = findTermsAround(day)
  return passed ? `${prev.name}后 ${passed} 日 · 距${next.name} ${left} 日` : prev.name
}

export function findPhenology(day: LunarDay): PhenologyInfo {
  const { prev, passed } = findTermsAround(day)
  const phase = Math.min(2, Math.floor(passed / 5))
  const pentad = pentadsByTerm[prev.name]?.[phase] ?? { name: '—', desc: '物候资料待补。' }
  return { term: prev.name, phase: ['初候', '二候', '三候'][phase], ...pentad }
}

export const buildDayPillars = (day: LunarDay): DayPillar[] =>
  day.pillars.map(({ gan, zhi, tenGod, hiddenStems, nayin }, i) => ({
    label: ['年柱', '月柱', '日柱', '时柱'][i],
    gan,
    zhi,
    ganWuxing: elementKey(stemElements[gan]),
    zhiWuxing: elementKey(branchElements[zhi]),
    ganShiShen: tenGod,
    cangGan: hiddenStems,
    naYin: nayin,
  }))

export function countElements(day: LunarDay): ElementCount[] {
  const elements = buildDayPillars(day).flatMap(({ ganWuxing, zhiWuxing }) => [ganWuxing, zhiWuxing])
  return elementKeys.map((wuxing) => {
    const value = elements.filter((element) => element === wuxing).length
    return { wuxing, value, label: `${value || '缺'}${elementNames[wuxing]}` }
  })
}

export function buildHourLuck(day: LunarDay): HourLuck[] {
  const now = toWallClock(new Date())
  const isToday = toDayNumber(day.solar) === toDayNumber(now)
  return day.hours.map(({ pair, god, luck }, i) => {
    const [start, end] = [(23 + 2 * i) % 24, (25 + 2 * i) % 24].map((hour) => `${twoDigits(hour)}:00`)
    return {
      name: `${pair[1]}时`,
      range: `${start}–${end}`,
      ganzhi: pair,
      luck: luckOf(luck),
      note: god,
      current: isToday && i === getDoubleHour(now.hour),
    }
  })
}

const luckOf = (luck: string): Luck => (luck === '吉' ? 'good' : luck === '凶' ? 'bad' : 'neutral')

const directionKeys: Record<string, string> = {
  正北: 'N',
  东北: 'NE',
  正东: 'E',
  东南: 'SE',
  正南: 'S',
  西南: 'SW',
  正西: 'W',
  西北: 'NW',
}

export function buildDirections(day: Pick<LunarDay, 'godDirections' | 'shaDirection'>): DirectionCell[] {
  return Object.entries(directionKeys).map(([name, key]): DirectionCell => {
    if (name === `正${day.shaDirection}`) return { name, key, luck: 'bad', tag: '煞方' }
    const gods = godOrder.filter((god) => day.godDirections[god] === name)
    return gods.length ? { name, key, luck: 'good', tag: gods.join('·') } : { name, key, luck: 'neutral' }
  })
}

const godOrder = ['喜神', '财神', '福神', '阳贵', '阴贵'] as const

const dressColourFamilies: Record<string, string> = {
  金: '白色系',
  木: '绿色系',
  水: '黑蓝色系',
  火: '红紫色系',
  土: '黄棕色系',
}

/** By what each element does to that of the day stem. */
const dressLevels: [steps: number, level: string, luck: Luck, note: string][] = [
  [4, '大吉', 'good', '生助运势 · 贵人相扶'],
  [0, '次吉', 'good', '旺我本命 · 稳中求进'],
  [1, '小吉', 'neutral', '顺气泄秀 · 平和顺遂'],
  [2, '不宜', 'bad', '耗气破财 · 慎穿此色'],
  [3, '忌', 'bad', '克身受制 · 尽量避开'],
]

export function buildDressColours(day: LunarDay): DressColour[] {
  const own = fiveElements.indexOf(stemElements[day.dayPair[0]])
  return dressLevels.map(([steps, level, luck, note]) => {
    const element = fiveElements[(own + steps) % 5]
    return { level, color: dressColourFamilies[element], wuxing: elementKey(element), luck, note }
  })
}

export function buildAlmanacRows(day: LunarDay, summary: AlmanacDaySummary): AlmanacRow[] {
  const { godDirections, mansion } = day
  const toneOf = (luck: string) => (luck === '吉' ? 'good' : 'bad')
  return [
    { label: '值神', value: summary.zhiShen, tone: toneOf(day.godLuck) },
    { label: '纳音', value: summary.pillars[2].naYin },
    { label: '冲煞', value: summary.chongSha, tone: 'bad' },
    { label: '喜神', value: godDirections.喜神 },
    { label: '福神', value: godDirections.福神 },
    { label: '财神', value: godDirections.财神 },
    { label: '阳贵神', value: godDirections.阳贵 },
    { label: '阴贵神', value: godDirections.阴贵 },
    { label: '胎神', value: summary.taiShen },
    {
      label: '二十八星宿',
      value: `${mansion.quarter}方${mansion.name}${mansion.element}${mansion.animal}-${mansion.luck}`,
      tone: toneOf(mansion.luck),
    },
    { label: '建除十二神', value: summary.jianChu },
    { label: '九星', value: describeStar(day) },
    { label: '月相', value: day.moonPhase },
    { label: '物候', value: findPhenology(day).name },
    { label: '吉神宜趋', value: summary.jiShen || '无', tone: 'good', wide: true },
    { label: '凶神宜忌', value: summary.xiongShen || '无', tone: 'bad', wide: true },
    { label: '彭祖百忌', value: summary.pengZu.join('；'), wide: true },
  ]
}
