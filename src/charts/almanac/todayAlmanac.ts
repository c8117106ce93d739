import { computeFourPillars, computeHourPillar, type FourPillars } from '@/charts/calendar/fourPillars'
import { findSolarTermsAround, toBeijingClock, toBeijingInstant } from '@/charts/calendar/solarTerms'
import { dayOfficers } from '@/charts/calendar/spirits'
import {
  clashOf,
  earthlyBranches,
  heavenlyStems,
  modulo,
  triadElementOf,
  zodiacAnimals,
} from '@/charts/calendar/stemsBranches'
import { toDayNumber, toWallClock, type WallClock } from '@/charts/calendar/wallClock'
import { twoDigits } from '@/core/format'
import { type Luck, pathGodLuck, pathGods } from './luck'

export interface DailyAlmanac {
  fp: FourPillars
  /** "岁次 甲辰年 丙寅月 甲辰日" */
  ganZhiLine: string
  /** "满日" */
  jianChu: string
  yi: string[]
  ji: string[]
  /** "冲狗 煞南" */
  chongSha: string
  caiShen: string
  xiShen: string
  /** The twelve double hours, 子 first. */
  hours: AlmanacHour[]
  currentHour: AlmanacHour
  /** "立春第6日 · 距雨水9日" */
  jieqiLine: string
}

export interface AlmanacHour {
  /** "子时" */
  name: string
  /** "23:00-01:00" */
  range: string
  ganzhi: string
  god: string
  luck: Luck
  /** Holds the moment of the almanac. */
  current: boolean
}

const officerSuitable: Record<string, string> = {
  建: '出行 上书 谒贵 立券',
  除: '除服 疗病 扫舍 祛灾',
  满: '祈福 结亲 开市 纳财',
  平: '修路 涂泥 收拾 平治',
  定: '订盟 纳采 宴会 立契',
  执: '捕捉 结网 修造 纳畜',
  破: '破屋 坏垣 疗病 求医',
  危: '安床 纳畜 祭祀 静养',
  成: '嫁娶 开市 入学 上梁',
  收: '纳财 进人口 收养 藏宝',
  开: '开市 嫁娶 入学 求嗣',
  闭: '安葬 筑堤 塞穴 合帐',
}

const officerAvoid: Record<string, string> = {
  建: '动土 开仓 掘井 乘船',
  除: '求官 嫁娶 出货 置产',
  满: '安葬 服药 栽种 下葬',
  平: '祈福 求嗣 开市 动土',
  定: '诉讼 出行 交涉 种植',
  执: '开市 出行 搬家 开仓',
  破: '嫁娶 签约 开市 交易',
  危: '登高 行船 出行 冒险',
  成: '诉讼 争执 离散 拆卸',
  收: '开市 安葬 出行 放债',
  开: '安葬 动土 破土 行丧',
  闭: '开市 出行 嫁娶 手术',
}

const shaDirections: Record<string, string> = { 水: '南', 火: '北', 金: '东', 木: '西' }

/** By the day stem. */
const wealthGodDirections = ['东北', '东北', '西南', '西南', '正北', '正北', '正东', '正东', '正南', '正南']
const joyGodDirections = ['东北', '西北', '西南', '正南', '东南']

const day = 86_400_000

/** The almanac of a Beijing time. The pillars are those of the start of its hour. */
export function buildTodayAlmanac(date: Date | WallClock): DailyAlmanac {
  const moment = toWallClock(date)
  const fp = computeFourPillars(moment.year, moment.month, moment.day, moment.hour)
  const { gan, zhi } = fp.day
  const stem = heavenlyStems.indexOf(gan)
  const branch = earthlyBranches.indexOf(zhi)
  const officer = dayOfficers[modulo(branch - earthlyBranches.indexOf(fp.month.zhi), 12)]
  const hours = buildHours(gan, branch, moment.hour)

  return {
    fp,
    ganZhiLine: `岁次 ${fp.year.gan}${fp.year.zhi}年 ${fp.month.gan}${fp.month.zhi}月 ${gan}${zhi}日`,
    jianChu: `${officer}日`,
    yi: officerSuitable[officer].split(' '),
    ji: officerAvoid[officer].split(' '),
    chongSha: `冲${zodiacAnimals[earthlyBranches.indexOf(clashOf(zhi))]} 煞${shaDirections[triadElementOf(zhi)]}`,
    caiShen: wealthGodDirections[stem],
    xiShen: joyGodDirections[stem % 5],
    hours,
    currentHour: hours.find(({ current }) => current)!,
    jieqiLine: describeTerms({ ...moment, second: 0 }),
  }
}

function buildHours(dayStem: string, dayBranch: number, hour: number): AlmanacHour[] {
  const pathGodStart = (8 + 2 * dayBranch) % 12
  return earthlyBranches.map((branch, i) => {
    const start = (23 + 2 * i) % 24
    const pillar = computeHourPillar(dayStem, start)
    const god = pathGods[modulo(i - pathGodStart, 12)]
    return {
      name: `${branch}时`,
      range: `${toClock(start)}-${toClock((start + 2) % 24)}`,
      ganzhi: pillar.gan + pillar.zhi,
      god,
      luck: pathGodLuck[god],
      current: i === getDoubleHour(hour),
    }
  })
}

/** 0 for 子, from 23:00 to 00:59, up to 11 for 亥. */
export const getDoubleHour = (hour: number) => Math.floor(((hour + 1) % 24) / 2)

const toClock = (hour: number) => `${twoDigits(hour)}:00`

/** The 24 hours from a term's instant are its first day; the days to the next one are those of the calendar. */
function describeTerms(moment: WallClock): string {
  const { prev, next } = findSolarTermsAround(moment)
  const now = toBeijingInstant(moment.year, moment.month, moment.day, moment.hour, moment.minute)
  const passed = Math.floor((now - prev.date) / day) + 1
  const left = toDayNumber(toBeijingClock(next.date)) - toDayNumber(moment)
  return `${prev.name}第${passed}日 · ${left ? `距${next.name}${left}日` : `今日${next.name}`}`
}

type Advice = Pick<DailyAlmanac, 'yi' | 'ji'>

/** What the perpetual calendar calls some of the officers' words. */
const calendarWords: Partial<Record<string, string>> = {
  结亲: '嫁娶',
  搬家: '移徙',
  签约: '立券',
  立契: '立券',
  下葬: '安葬',
  种植: '栽种',
  疗病: '治病',
  诉讼: '词讼',
  行船: '乘船',
  出货: '出货财',
}

/** The officer's advice follows another school than the perpetual calendar: it keeps silent where they disagree. */
export function dropDisputed({ yi, ji }: Advice, calendar: Advice): Advice {
  const isIn = (list: string[], word: string) =>
    list.includes(word) || list.includes(calendarWords[word] ?? word)
  const suitsNothing = [...calendar.yi, ...calendar.ji].includes('诸事不宜')
  return {
    yi: yi.filter((word) => !isIn(calendar.ji, word) && (!suitsNothing || isIn(calendar.yi, word))),
    ji: ji.filter((word) => !isIn(calendar.yi, word)),
  }
}
