import type { FourPillars } from '@/charts/calendar/fourPillars'
import { findSolarTermTime, formatSolarTermSpan, toBeijingInstant } from '@/charts/calendar/solarTerms'
import { branchAt, combinationOf, modulo } from '@/charts/calendar/stemsBranches'
import { addMinutes, toDayNumber, type WallClock } from '@/charts/calendar/wallClock'
import { type TaiyiKind, type TaiyiSchool, taiyiKinds, taiyiSchools } from '@/charts/taiyi/options'
import { taiyiPalaceNames, taiyiPalaceNumbers, taiyiPalaceSpirits } from '@/charts/taiyi/palaces'
import type { TaiyiChart } from '@/charts/taiyi/taiyiChart'
import { computePillars } from './chartMoment'
import { hourNumber } from './hexagramCasts'
import { describeLunarDate, describeMoment, describePillars, describeVoid } from './momentTexts'
import { type Parameters, readChoice, readMoment } from './parameters'
import { readTaiyi } from './taiyiReading'

/** 积年: what each book counts to the year 1. They differ by whole rounds of 360, so that the plates agree. */
const yearsBefore: Record<TaiyiSchool, number> = {
  tongzong: 10_153_917,
  zhijin: 10_153_917,
  jinjing: 1_936_557,
}

/** A 甲子 day from which days and hours are counted. */
const firstDay = toDayNumber({ year: 1899, month: 6, day: 25 })

/** 太乙 stays in a palace for three steps and never enters the centre. */
const taiyiRoad = [1, 2, 3, 4, 6, 7, 8, 9]

/** 文昌 stays for a second step at two corners. */
const wenchangRoads = {
  阳遁: '申酉戌乾乾亥子丑艮寅卯辰巽巳午未坤坤',
  阴遁: '寅卯辰巽巽巳午未坤申酉戌乾亥子丑艮艮',
}

const doors = ['开门', '休门', '生门', '伤门', '杜门', '景门', '死门', '惊门']

/** After 太乙统宗宝鉴: only the chart of an hour turns to 阴遁, from the summer solstice to the winter solstice. */
export function castTaiyi(body: Parameters): TaiyiChart {
  const moment = readMoment(body)
  const kind = readChoice(body, 'panShi', ['year', 'month', 'day', 'hour'], 'hour')
  const school = readChoice(body, 'suanFa', ['tongzong', 'zhijin', 'jinjing'], 'zhijin')
  const pillars = computePillars({ clock: moment, local: moment })
  const count = countSteps(moment, pillars, kind)
  const plate = layPlate(count, kind === 'hour' && isYinHalf(moment) ? '阴遁' : '阳遁')

  return {
    panShiLabel: taiyiKinds.find(({ key }) => key === kind)!.label,
    suanFaLabel: taiyiSchools.find(({ key }) => key === school)!.label,
    dateLabel: describeMoment(moment),
    lunarLabel: describeLunarDate(moment),
    jieQiLabel: formatSolarTermSpan(moment),
    pillars: describePillars(pillars),
    kongWang: describePillars(pillars, describeVoid),
    zhiShi: doors[Math.floor(((count - 1) % 240) / 30)],
    jiShi: kind === 'year' ? pillars.effYear + yearsBefore[school] : count,
    ...plate,
    ...readTaiyi(plate),
  }
}

/** Counted from a 甲子 year, month, day or hour, which is the first. */
function countSteps(moment: WallClock, { effYear, monthNo }: FourPillars, kind: TaiyiKind): number {
  const years = effYear + yearsBefore.tongzong
  if (kind === 'year') return years
  if (kind === 'month') return 12 * (years - 1) + monthNo + 2 // the 寅 month is the third
  const days = toDayNumber(addMinutes(moment, 60)) - firstDay
  return kind === 'day' ? days + 1 : 12 * days + hourNumber(moment.hour)
}

function isYinHalf({ year, month, day, hour, minute }: WallClock): boolean {
  const now = toBeijingInstant(year, month, day, hour, minute)
  return now >= findSolarTermTime(year, '夏至') && now < findSolarTermTime(year, '冬至')
}

export type TaiyiPlate = ReturnType<typeof layPlate>

export function layPlate(count: number, dunType: keyof typeof wenchangRoads) {
  const isYang = dunType === '阳遁'
  const stage = Math.floor(((count - 1) % 24) / 3)
  const taiyiPalace = taiyiRoad[isYang ? stage : 7 - stage]
  const taiyi = taiyiPalaceNumbers.findIndex((number, i) => number === taiyiPalace && i % 2 === 0)

  const wenchang = ringIndex(wenchangRoads[dunType][(count - 1) % 18])
  const branch = (count - 1) % 12
  const jiShen = branchAt((isYang ? 2 : 8) - branch)
  // What 文昌 meets when the planner is laid on 和德, or the year's partner on the year.
  const shiji = modulo(wenchang + ringIndex('艮') - ringIndex(jiShen), 16)
  const decision = modulo(
    wenchang + ringIndex(branchAt(branch)) - ringIndex(combinationOf(branchAt(branch))),
    16,
  )
  const [zhuSuan, keSuan, dingSuan] = [wenchang, shiji, decision].map((eye) => countPalaces(eye, taiyi))
  const [zhuDaJiang, keDaJiang] = [zhuSuan, keSuan].map((sum) => sum % 10 || sum / 10)
  return {
    dunType,
    juNumber: ((count - 1) % 72) + 1,
    zhuSuan,
    keSuan,
    dingSuan,
    taiyiPalace,
    wenchang: describeEye(wenchang),
    shiji: describeEye(shiji),
    zhuDaJiang,
    zhuCanJiang: (3 * zhuDaJiang) % 10,
    keDaJiang,
    keCanJiang: (3 * keDaJiang) % 10,
    // 45 steps in each of five palaces; it came to 巽 in 984, to 坤 in 1029 and to the centre in 1074.
    wuFu: [1, 3, 9, 7, 5][Math.floor(((count + 114) % 225) / 45)],
    jiShen,
  }
}

const ringIndex = (name: string) => taiyiPalaceNames.indexOf(name)

const describeEye = (index: number) => ({
  palace: taiyiPalaceNumbers[index],
  name: taiyiPalaceNames[index],
  spirit: taiyiPalaceSpirits[index],
})

/** The sum of the palaces from the eye up to 太乙. Between two palaces the eye itself counts one. */
function countPalaces(eye: number, taiyi: number): number {
  const isBetween = eye % 2 === 1
  let sum = isBetween ? 1 : taiyiPalaceNumbers[eye]
  if (eye === taiyi) return sum
  for (let i = eye + (isBetween ? 1 : 2); i % 16 !== taiyi; i += 2) sum += taiyiPalaceNumbers[i % 16]
  return sum
}
