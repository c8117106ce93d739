import { I18n, type Lunar, LunarUtil, LunarYear, type NineStar, Solar } from 'lunar-typescript'
import { solarTermNames } from './solarTerms'
import { getNayin, getVoidBranches, hiddenStems, type StemBranch } from './stemsBranches'
import type { CalendarDate, WallClock } from './wallClock'

// The lunar calendar and the almanac come from a library of 100 KB. Only pages that are about them import this
// module; others wait for `loadLunar`.

/** The library has no names for these gods. */
I18n.setMessages('chs', { 'sn.sanSang': '三丧', 'sn.guiKu': '鬼哭', 'sn.daTui': '大退', 'sn.siLi': '四离' })

/** And for these two mansions other animals than the books. */
const mansionAnimals: Partial<Record<string, string>> = { 胃: '雉', 壁: '貐' }

export interface LunarMonth {
  year: number
  month: number
  isLeapMonth: boolean
  /** "正", "闰六", "腊" */
  name: string
  /** 29 or 30 */
  days: number
}

/** The 12 or 13 months of a lunar year. */
export function getLunarMonths(year: number): LunarMonth[] {
  return LunarYear.fromYear(year)
    .getMonthsInYear()
    .map((month) => ({
      year,
      month: Math.abs(month.getMonth()),
      isLeapMonth: month.isLeap(),
      name: `${month.isLeap() ? '闰' : ''}${LunarUtil.MONTH[Math.abs(month.getMonth())]}`,
      days: month.getDayCount(),
    }))
}

/** The civil date of a day of the lunar calendar. Throws when that year has no such month or day. */
export function lunarToSolar({
  year,
  month,
  day,
  isLeapMonth,
}: CalendarDate & { isLeapMonth?: boolean }): CalendarDate {
  // Lunar.fromYmd would do too, but works out a second year for every date after New Year's Day.
  const lunarMonth = LunarYear.fromYear(year).getMonth(isLeapMonth ? -month : month)
  if (!lunarMonth || !Number.isInteger(day) || day < 1 || day > lunarMonth.getDayCount())
    throw new Error(`no such day in the lunar calendar: ${year}/${isLeapMonth ? '闰' : ''}${month}/${day}`)
  return toCalendarDate(Solar.fromJulianDay(lunarMonth.getFirstJulianDay() + day - 1))
}

const toCalendarDate = (solar: Solar): CalendarDate => ({
  year: solar.getYear(),
  month: solar.getMonth(),
  day: solar.getDay(),
})

/** The lunar calendar's and the almanac's day of a moment. What follows the hour uses the time of day, 00:00 without. */
export const lunarDayAt = (moment: CalendarDate & Partial<WallClock>) => new LunarDay(moment)

export interface SolarTermMoment extends WallClock {
  name: string
}

export interface AlmanacStar {
  /** "一" to "九" */
  number: string
  colour: string
  element: string
  /** "贪狼" */
  name: string
}

export interface EightCharPillar extends StemBranch {
  tenGod: string
  hiddenStems: string[]
  nayin: string
  void: string
}

/** Each member is worked out when it is read. */
export class LunarDay {
  private readonly lunar: Lunar

  constructor({ year, month, day, hour = 0, minute = 0, second = 0 }: CalendarDate & Partial<WallClock>) {
    this.lunar = Solar.fromYmdHms(year, month, day, hour, minute, second).getLunar()
  }

  get year() {
    return this.lunar.getYear()
  }
  get month() {
    return Math.abs(this.lunar.getMonth())
  }
  get day() {
    return this.lunar.getDay()
  }
  get isLeapMonth() {
    return this.lunar.getMonth() < 0
  }
  /** "正", "闰六", "腊" */
  get monthName() {
    return this.lunar.getMonthInChinese()
  }
  /** "初一" to "三十" */
  get dayName() {
    return this.lunar.getDayInChinese()
  }

  /** The civil date. */
  get solar(): CalendarDate {
    return toCalendarDate(this.lunar.getSolar())
  }
  /** 0 is Sunday. */
  get weekday() {
    return this.lunar.getWeek()
  }
  /** "白羊" */
  get westernSign() {
    return this.lunar.getSolar().getXingZuo()
  }
  get solarFestivals() {
    return this.lunar.getSolar().getFestivals()
  }
  get lunarFestivals() {
    return this.lunar.getFestivals()
  }

  /** The pair of the lunar year, which begins on 正月初一. */
  get lunarYearPair() {
    return this.lunar.getYearInGanZhi()
  }
  /** The pair of the year that begins at the moment of 立春, together with its first month. */
  get yearPair() {
    return this.lunar.getYearInGanZhiExact()
  }
  get zodiac() {
    return this.lunar.getYearShengXiaoExact()
  }
  /** Changes at the moment of a term. */
  get monthPair() {
    return this.lunar.getMonthInGanZhiExact()
  }
  get dayPair() {
    return this.lunar.getDayInGanZhi()
  }

  /** Year, month, day and hour of the moment. */
  get pillars(): EightCharPillar[] {
    const characters = this.lunar.getEightChar()
    return (['Year', 'Month', 'Day', 'Time'] as const).map((name) => {
      const [gan, zhi] = [characters[`get${name}Gan`](), characters[`get${name}Zhi`]()]
      return {
        gan,
        zhi,
        tenGod: characters[`get${name}ShiShenGan`](),
        hiddenStems: hiddenStems[zhi],
        nayin: getNayin(gan, zhi),
        void: getVoidBranches(gan, zhi).join(''),
      }
    })
  }

  /** What the day suits. */
  get yi() {
    return withoutNone(this.lunar.getDayYi())
  }
  /** What the day should avoid. */
  get ji() {
    return withoutNone(this.lunar.getDayJi())
  }
  /** 建 除 满 平 定 执 破 危 成 收 开 闭 */
  get officer() {
    return this.lunar.getZhiXing()
  }
  /** 青龙 明堂 … of the twelve gods. */
  get god() {
    return this.lunar.getDayTianShen()
  }
  /** "黄道" or "黑道" */
  get godKind() {
    return this.lunar.getDayTianShenType()
  }
  /** "吉" or "凶" */
  get godLuck() {
    return this.lunar.getDayTianShenLuck()
  }
  get goodGods() {
    return withoutNone(this.lunar.getDayJiShen())
  }
  get badGods() {
    return withoutNone(this.lunar.getDayXiongSha())
  }

  /** The animal, stem and branch that the day clashes with. */
  get clash() {
    return {
      animal: this.lunar.getDayChongShengXiao(),
      gan: this.lunar.getDayChongGan(),
      zhi: this.lunar.getDayChong(),
    }
  }
  /** 东 南 西 or 北 */
  get shaDirection() {
    return this.lunar.getDaySha()
  }
  /** Where the gods of the day stand, such as "东北". */
  get godDirections() {
    return {
      喜神: this.lunar.getDayPositionXiDesc(),
      福神: this.lunar.getDayPositionFuDesc(),
      财神: this.lunar.getDayPositionCaiDesc(),
      阳贵: this.lunar.getDayPositionYangGuiDesc(),
      阴贵: this.lunar.getDayPositionYinGuiDesc(),
    }
  }
  /** "占碓磨 外正南" */
  get foetusGod() {
    return this.lunar.getDayPositionTai()
  }
  get pengZu() {
    return [this.lunar.getPengZuGan(), this.lunar.getPengZuZhi()]
  }

  /** 角木蛟: one of the 28, with its luck and the quarter of the sky that it stands in. */
  get mansion() {
    return {
      name: this.lunar.getXiu(),
      element: this.lunar.getZheng(),
      animal: mansionAnimals[this.lunar.getXiu()] ?? this.lunar.getAnimal(),
      luck: this.lunar.getXiuLuck(),
      quarter: this.lunar.getGong(),
    }
  }
  get moonPhase() {
    return this.lunar.getYueXiang()
  }

  get yearStar() {
    return toStar(this.lunar.getYearNineStar())
  }
  get monthStar() {
    return toStar(this.lunar.getMonthNineStar())
  }
  get dayStar() {
    return toStar(this.lunar.getDayNineStar())
  }
  get hourStar() {
    return toStar(this.lunar.getTimeNineStar())
  }

  /** The twelve double hours, 子 first. */
  get hours() {
    const hours = this.lunar.getTimes().slice(0, 12)
    return hours.map((hour) => ({
      pair: hour.getGanZhi(),
      god: hour.getTianShen(),
      luck: hour.getTianShenLuck(),
    }))
  }

  /** In the dog days: 初伏, 中伏 or 末伏, and which day of it, from 1. */
  get fu() {
    const fu = this.lunar.getFu()
    return fu ? { name: fu.getName(), day: fu.getIndex() } : undefined
  }

  /** The term that falls on this day, or "". */
  get solarTerm() {
    return this.lunar.getJieQi()
  }
  /** All terms from the last December to the next March. */
  get solarTerms(): SolarTermMoment[] {
    const moments = Object.values(this.lunar.getJieQiTable())
    return moments.map((moment, i) => ({
      name: solarTermNames[(i + 22) % 24],
      ...toCalendarDate(moment),
      hour: moment.getHour(),
      minute: moment.getMinute(),
      second: moment.getSecond(),
    }))
  }
}

/** The library writes an empty list as one "无". */
const withoutNone = (names: string[]) => names.filter((name) => name !== '无')

const toStar = (star: NineStar): AlmanacStar => ({
  number: star.getNumber(),
  colour: star.getColor(),
  element: star.getWuXing(),
  name: star.getNameInXuanKong(),
})
