import { placeYearStars } from '@server/charts/engines/yearSpirits'
import { salaryOf } from '@/charts/calendar/spirits'
import {
  branchAt,
  earthlyBranches,
  getVoidBranches,
  heavenlyStems,
  horseOf,
  isYang,
  type StemBranch,
} from '@/charts/calendar/stemsBranches'

// Where the stars stand, after 紫微斗数全书. A place is the index of a branch, 0 for 子, and may run round the ring.

export interface LunarBirth {
  year: StemBranch
  month: number
  day: number
  /** 0 for the 子 hour. */
  hour: number
}

type Places = Record<string, number>

const placeOf = (branch: string) => earthlyBranches.indexOf(branch)

/** 紫微 comes from the day and the bureau, 2 to 6; the other thirteen keep their distance to it or to 天府. */
export function placeMajors(day: number, bureau: number): Places {
  const steps = Math.ceil(day / bureau)
  const lent = steps * bureau - day
  const ziwei = 1 + steps + (lent % 2 ? -lent : lent)
  const tianfu = 4 - ziwei // across the line from 寅 to 申
  return {
    紫微: ziwei,
    天机: ziwei - 1,
    太阳: ziwei - 3,
    武曲: ziwei - 4,
    天同: ziwei - 5,
    廉贞: ziwei - 8,
    天府: tianfu,
    太阴: tianfu + 1,
    贪狼: tianfu + 2,
    巨门: tianfu + 3,
    天相: tianfu + 4,
    天梁: tianfu + 5,
    七杀: tianfu + 6,
    破军: tianfu + 10,
  }
}

export function placeMinors({ year, month, hour }: LunarBirth): Places {
  const stem = heavenlyStems.indexOf(year.gan)
  const salary = placeOf(salaryOf(year.gan))
  const frame = placeOf(year.zhi) % 4
  return {
    左辅: 3 + month,
    右弼: 11 - month,
    文昌: 10 - hour,
    文曲: 4 + hour,
    天魁: placeOf('丑子亥亥丑子丑午卯卯'[stem]),
    天钺: placeOf('未申酉酉未申未寅巳巳'[stem]),
    禄存: salary,
    天马: placeOf(horseOf(year.zhi)),
    擎羊: salary + 1,
    陀罗: salary - 1,
    火星: placeOf('寅卯丑酉'[frame]) + hour,
    铃星: placeOf('戌戌卯戌'[frame]) + hour,
    地空: 11 - hour,
    地劫: 11 + hour,
  }
}

/** The small stars, those of the year first. */
export function placeSpirits({ year, month, day, hour }: LunarBirth): Places {
  const parity = isYang(year.gan) ? 0 : 1
  // Of two void branches the one that is yang or yin as the year is.
  const voidOf = (branches: string) => [...branches].map(placeOf).find((place) => place % 2 === parity)!
  return {
    ...placeYearStars(year),
    天刑: 8 + month,
    天姚: month,
    截空: voidOf(['申酉', '午未', '辰巳', '寅卯', '子丑'][heavenlyStems.indexOf(year.gan) % 5]),
    旬空: voidOf(getVoidBranches(year.gan, year.zhi).join('')),
    三台: 2 + month + day,
    八座: 12 - month - day,
    恩光: 8 - hour + day,
    天贵: 2 + hour + day,
    台辅: 6 + hour,
    封诰: 2 + hour,
  }
}

/** 命主, by the branch of the life palace. */
export const lifeMasterOf = (branch: string) =>
  '贪狼 巨门 禄存 文曲 廉贞 武曲 破军 武曲 廉贞 文曲 禄存 巨门'.split(' ')[placeOf(branch)]

/** 身主, by the branch of the year. */
export const bodyMasterOf = (branch: string) =>
  '火星 天相 天梁 天同 文昌 天机'.split(' ')[placeOf(branch) % 6]

const brightness: Record<string, string> = {
  紫微: '平庙旺旺得旺庙庙旺旺得旺',
  天机: '庙陷得旺利平庙陷得旺利平',
  太阳: '陷不旺庙旺旺旺得得平不陷',
  武曲: '旺庙得利庙平旺庙得利庙平',
  天同: '旺不利平平庙陷不旺平平庙',
  廉贞: '平利庙平利陷平利庙平利陷',
  天府: '庙庙庙得庙得旺庙得旺庙得',
  太阴: '庙庙旺陷陷陷不不利旺旺庙',
  贪狼: '旺庙平利庙陷旺庙平利庙陷',
  巨门: '旺不庙庙陷旺旺不庙庙陷旺',
  天相: '庙庙庙陷得得庙得庙陷得得',
  天梁: '庙旺庙庙庙陷庙旺陷得庙陷',
  七杀: '旺庙庙旺庙平旺庙庙旺庙平',
  破军: '庙旺得陷旺平庙旺得陷旺平',
}

export const brightnessAt = (star: string, place: number) => brightness[star][place]

/** 禄 权 科 忌 of each stem. Schools differ on 庚 and 壬. */
const transformations: Record<string, string> = {
  甲: '廉贞 破军 武曲 太阳',
  乙: '天机 天梁 紫微 太阴',
  丙: '天同 天机 文昌 廉贞',
  丁: '太阴 天同 天机 巨门',
  戊: '贪狼 太阴 右弼 天机',
  己: '武曲 贪狼 天梁 文曲',
  庚: '太阳 武曲 太阴 天同',
  辛: '巨门 太阳 文曲 文昌',
  壬: '天梁 紫微 左辅 武曲',
  癸: '破军 巨门 太阴 贪狼',
}

export const transformationsOf = (stem: string) =>
  transformations[stem].split(' ').map((star, i) => ({ hua: (['禄', '权', '科', '忌'] as const)[i], star }))

export const starsAt = (places: Places, branch: string) =>
  Object.keys(places).filter((star) => branchAt(places[star]) === branch)
