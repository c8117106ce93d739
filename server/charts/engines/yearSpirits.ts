import { salaryOf } from '@/charts/calendar/spirits'
import { earthlyBranches, type StemBranch } from '@/charts/calendar/stemsBranches'

// What the year lays on the twelve branches. A place is the index of a branch, 0 for 子.

const yearSpirits = '岁建 晦气 丧门 贯索 官符 小耗 大耗 龙德 白虎 天德 吊客 病符'.split(' ')
const generalSpirits = '将星 攀鞍 岁驿 息神 华盖 劫煞 灾煞 天煞 指背 咸池 月煞 亡神'.split(' ')
const salarySpirits = '博士 力士 青龙 小耗 将军 奏书 飞廉 喜神 病符 大耗 伏兵 官府'.split(' ')

const placeOf = (branch: string) => earthlyBranches.indexOf(branch)

/** 岁前十二神 */
export const yearSpiritAt = (place: number, year: StemBranch) =>
  yearSpirits[(place - placeOf(year.zhi) + 12) % 12]

/** 将前十二神 */
export const generalSpiritAt = (place: number, year: StemBranch) =>
  generalSpirits[(place - placeOf('子酉午卯'[placeOf(year.zhi) % 4]) + 12) % 12]

/** 博士十二神 */
export function salarySpiritAt(place: number, year: StemBranch, isForward: boolean): string {
  const steps = place - placeOf(salaryOf(year.gan))
  return salarySpirits[((isForward ? steps : -steps) + 12) % 12]
}

/** Places may run round the ring. */
export function placeYearStars(year: StemBranch): Record<string, number> {
  const branch = placeOf(year.zhi)
  const season = Math.floor(((branch + 1) % 12) / 3) // 0 for 亥 子 丑
  return {
    红鸾: 3 - branch,
    天喜: 9 - branch,
    龙池: 4 + branch,
    凤阁: 10 - branch,
    孤辰: 2 + 3 * season,
    寡宿: 10 + 3 * season,
    天哭: 6 - branch,
    天虚: 6 + branch,
  }
}
