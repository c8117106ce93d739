import { earthlyBranches, modulo, pairAt, type StemBranch } from '@/charts/calendar/stemsBranches'

export const yearStemBranch = (year: number): StemBranch =>
  Number.isInteger(year) ? pairAt(year - 4) : { gan: '甲', zhi: '子' }

/** "早子时" for hour 0, "晚子时" for 23, "丑时" for 1 and 2. */
export function formatHourName(hour: number): string {
  if (hour === 23) return '晚子时'
  if (hour === 0) return '早子时'
  return `${earthlyBranches[Math.floor(modulo(hour + 1, 24) / 2)]}时`
}
