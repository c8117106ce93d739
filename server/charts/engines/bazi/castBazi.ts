import {
  type Parameters,
  readChoice,
  readFlag,
  readMoment,
  readText,
} from '@server/charts/engines/parameters'
import { findPlace, getClockOffset, getStandardOffset } from '@server/charts/engines/places'
import type { ServerBaziChart, ServerPalace, ServerPillar } from '@/charts/bazi/serverChart'
import {
  computeFourPillars,
  type FourPillars,
  getSolarTimeOffset,
  type PillarInfo,
} from '@/charts/calendar/fourPillars'
import { lunarDayAt } from '@/charts/calendar/lunar'
import { salaryOf } from '@/charts/calendar/spirits'
import {
  branchAt,
  earthlyBranches,
  elementOf,
  fiveElements,
  getLifeStage,
  getMonthState,
  getNayin,
  getTenGod,
  heavenlyStems,
  hiddenStems,
  isYang,
  type StemBranch,
  zodiacAnimals,
} from '@/charts/calendar/stemsBranches'
import { addMinutes, toTicks, type WallClock } from '@/charts/calendar/wallClock'
import { castLuck } from './luckCycles'
import { findRelations } from './relations'
import { findShenSha } from './shenSha'

/**
 * Year and month change at the exact instant of their terms, day and hour follow the clock or, when asked for, the
 * Sun over the place of birth.
 */
export function castBirthPillars(body: Parameters): FourPillars {
  const splitZiHour = readChoice(body, 'ziShiMode', ['traditional', 'modern'], 'traditional') === 'modern'
  const { clock, beijing, solarTime } = readBirthTimes(body)
  return {
    ...computeFourPillars(beijing.year, beijing.month, beijing.day, beijing.hour, beijing.minute),
    ...castDayAndHour(solarTime?.clock ?? clock, splitZiHour),
  }
}

export function castBazi(body: Parameters): ServerBaziChart {
  const isMale = readChoice(body, 'gender', ['男', '女']) === '男'
  const { beijing, solarTime } = readBirthTimes(body)
  const pillars = castBirthPillars(body)
  const { year, month, day, hour } = pillars
  const castPillar = ({ gan, zhi, nayin }: PillarInfo): ServerPillar => ({
    gan,
    zhi,
    ganShiShen: getTenGod(day.gan, gan),
    zhiShiShen: getTenGod(day.gan, zhi),
    cangGan: hiddenStems[zhi].map((stem) => ({ gan: stem, shiShen: getTenGod(day.gan, stem) })),
    nayin,
    xingYun: getLifeStage(day.gan, zhi),
  })
  // It stands beside the date that was given, so it names the same day, whichever clock the pillars follow.
  const lunar = lunarDayAt(readMoment(body))

  return {
    siZhu: {
      nian: castPillar(year),
      yue: castPillar(month),
      ri: { ...castPillar(day), ganShiShen: '日元' },
      shi: castPillar(hour),
    },
    kongWang: day.kong.join(''),
    shenSha: findShenSha({ nian: year, yue: month, ri: day, shi: hour }),
    wuXingEnergy: weighElements(pillars),
    qiYun: castLuck(beijing, pillars, isMale),
    fenXiTiShi: findRelations([year, month, day, hour]),
    taiYangShi: solarTime && {
      adjustedHour: solarTime.clock.hour,
      adjustedMinute: solarTime.clock.minute,
      desc: solarTime.note,
    },
    shengXiao: zodiacAnimals[earthlyBranches.indexOf(year.zhi)],
    lunarDate: `${lunar.lunarYearPair}年${lunar.monthName}月${lunar.dayName}`,
    taiYuan: withNayin({
      gan: heavenlyStems[(heavenlyStems.indexOf(month.gan) + 1) % 10],
      zhi: branchAt(earthlyBranches.indexOf(month.zhi) + 3),
    }),
    ...castPalaces(pillars),
    geJu: { name: findPattern(pillars) },
  }
}

/** The clock at the place of birth, the clock in Beijing at the same instant and, when asked for, the Sun's time. */
export function readBirthTimes(body: Parameters) {
  const place = findPlace(readText(body, 'city'))
  const given = readMoment(body)
  // Who says that the clock showed summer time gets day and hour by standard time, at home and abroad.
  const isSummerTime = readFlag(body, 'useDaylightSaving')
  const clock = isSummerTime ? addMinutes(given, -60) : given
  const ahead = place ? (isSummerTime ? getStandardOffset : getClockOffset)(place, toTicks(given)) : 480
  const beijing = addMinutes(clock, 480 - ahead)
  if (readFlag(body, 'convertToBeijing')) return { clock: beijing, beijing, solarTime: null }
  if (!readFlag(body, 'useTrueSolarTime')) return { clock, beijing, solarTime: null }
  if (!place) {
    const note = `出生地经度未知，${isSummerTime ? '只扣除夏令时' : '未作校正'}`
    return { clock, beijing, solarTime: { clock, note } }
  }

  const minutes = getSolarTimeOffset(clock, place.longitude) + 480 - ahead
  // Of the time by the Sun whole minutes are shown, so the note tells the difference to those, and to the clock as given.
  const shown = Math.floor(minutes) - (isSummerTime ? 60 : 0)
  const side = place.longitude < 0 ? '西经' : '东经'
  const note = `${side}${Math.abs(place.longitude).toFixed(1)}度，比钟表${shown < 0 ? '慢' : '快'}${Math.abs(shown)}分${isSummerTime ? '，含夏令时' : ''}`
  return { clock, beijing, solarTime: { clock: addMinutes(clock, minutes), note } }
}

function castDayAndHour({ year, month, day, hour }: WallClock, splitZiHour: boolean) {
  const pillars = computeFourPillars(year, month, day, hour, 0, splitZiHour)
  return { day: pillars.day, hour: pillars.hour }
}

/**
 * The pages rank these into 旺相休囚死, which is for the month to say. The characters of the chart, the hidden ones
 * for a part, only add to it.
 */
function weighElements({ year, month, day, hour }: FourPillars): ServerBaziChart['wuXingEnergy'] {
  const weights: Record<string, number> = {}
  for (const element of fiveElements)
    weights[element] = 100 * '死囚休相旺'.indexOf(getMonthState(month.zhi, element))
  for (const { gan, zhi } of [year, month, day, hour]) {
    weights[elementOf(gan)] += 10
    hiddenStems[zhi].forEach((stem, i) => {
      weights[elementOf(stem)] += [6, 3, 1][i]
    })
  }
  return { mu: weights.木, huo: weights.火, tu: weights.土, jin: weights.金, shui: weights.水 }
}

/** Counted as if each year opened with 寅: the life palace backwards, the body palace forwards. */
function castPalaces({ year, month, hour }: FourPillars): Record<'mingGong' | 'shenGong', ServerPalace> {
  const monthNumber = ((earthlyBranches.indexOf(month.zhi) + 10) % 12) + 1
  const hourBranch = earthlyBranches.indexOf(hour.zhi)
  const palaceAt = (number: number) => {
    const place = (number + 23) % 12
    const firstStem = 2 * (heavenlyStems.indexOf(year.gan) % 5) + 2
    return withNayin({ gan: heavenlyStems[(firstStem + place) % 10], zhi: branchAt(place + 2) })
  }
  return {
    mingGong: palaceAt(14 - monthNumber - (((hourBranch + 10) % 12) + 1)),
    shenGong: palaceAt(monthNumber + hourBranch + 1),
  }
}

const withNayin = ({ gan, zhi }: StemBranch): ServerPalace => ({ gan, zhi, nayin: getNayin(gan, zhi) })

/**
 * After 子平真诠: the month decides, by that of its hidden stems which shows itself, its main stem first. The day stem's
 * own month comes before that, and earth has fire's: 戊 its 禄 in 巳 and its 刃 in 午.
 */
function findPattern({ year, month, day, hour }: FourPillars): string {
  const stems = hiddenStems[month.zhi]
  const isOwn = (stem: string) => elementOf(stem) === elementOf(day.gan)
  const salary = salaryOf(day.gan)
  if (month.zhi === salary) return '建禄格'
  if (isYang(day.gan) && month.zhi === branchAt(earthlyBranches.indexOf(salary) + 1)) return '羊刃格'
  if (isOwn(stems[0]) && elementOf(month.zhi) !== '土') return '月劫格'
  const candidates = stems.filter((stem) => !isOwn(stem))
  const shown = candidates.find((stem) => [year.gan, month.gan, hour.gan].includes(stem))
  return `${getTenGod(day.gan, shown ?? candidates[0])}格`
}
