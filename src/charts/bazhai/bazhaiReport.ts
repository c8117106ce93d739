import type { BazhaiChart } from './bazhaiChart'
import type { BazhaiParams } from './bazhaiHistory'
import { getHouseTrigram, getWanderingStars, type Trigram } from './eightMansions'

/** What the server keeps of a chart for its report. Throws why there can be none. */
export function toBazhaiSaveRequest({
  customer,
  sitting,
  gender,
  birthYear,
  birthMonth,
  birthDay,
}: BazhaiParams) {
  if (!birthMonth || !birthDay || birthYear < 1900 || birthYear > new Date().getFullYear())
    throw new Error('请返回选择完整出生日期，再生成个人宅书')
  return {
    name: customer,
    birthYear,
    birthMonth,
    birthDay,
    gender: gender === 'male' ? '男' : '女',
    zuoShan: getHouseTrigram(sitting),
  }
}

type SavedStars = { direction: string; star: string }[]

/** The chart as the server has cast it. */
export interface SavedMansions {
  zhaiGua?: { guaName: string }
  mingGua?: { guaName: string }
  baFang?: SavedStars
  mingBaFang?: SavedStars
}

const hasStarsOf = (trigram: Trigram, saved?: SavedStars) =>
  saved?.length === 8 &&
  Object.entries(getWanderingStars(trigram)).every(([direction, star]) =>
    saved.some((entry) => entry.direction === direction && entry.star === star),
  )

/** A report must speak of the chart that the person has seen. */
export const isSameChart = ({ house, life }: BazhaiChart, saved: SavedMansions | undefined) =>
  !!life &&
  saved?.zhaiGua?.guaName === house &&
  saved.mingGua?.guaName === life &&
  hasStarsOf(house, saved.baFang) &&
  hasStarsOf(life, saved.mingBaFang)
