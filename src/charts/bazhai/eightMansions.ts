import { findSolarTermTime, toBeijingInstant } from '@/charts/calendar/solarTerms'

/** The trigram of each three mountains, from 壬 on. */
export const houseTrigramOrder = ['坎', '艮', '震', '巽', '离', '坤', '兑', '乾'] as const

export type Trigram = (typeof houseTrigramOrder)[number]

interface TrigramDirection {
  dir: string
  dirShort: string
  wuxing: string
  group: 'east' | 'west'
}

export const trigramDirections: Record<Trigram, TrigramDirection> = {
  坎: { dir: '北方', dirShort: '北', wuxing: '水', group: 'east' },
  艮: { dir: '东北', dirShort: '东北', wuxing: '土', group: 'west' },
  震: { dir: '东方', dirShort: '东', wuxing: '木', group: 'east' },
  巽: { dir: '东南', dirShort: '东南', wuxing: '木', group: 'east' },
  离: { dir: '南方', dirShort: '南', wuxing: '火', group: 'east' },
  坤: { dir: '西南', dirShort: '西南', wuxing: '土', group: 'west' },
  兑: { dir: '西方', dirShort: '西', wuxing: '金', group: 'west' },
  乾: { dir: '西北', dirShort: '西北', wuxing: '金', group: 'west' },
}

/** The board row by row with south at the top; the empty place is the centre. */
export const nineCellOrder: (Trigram | '')[] = ['巽', '离', '坤', '震', '', '兑', '艮', '坎', '乾']

export const getHouseTrigram = (mountain: number): Trigram => houseTrigramOrder[Math.floor(mountain / 3) % 8]

/** 东四 or 西四 */
export const eastWestLabel = (trigram: Trigram) =>
  trigramDirections[trigram].group === 'east' ? '东四' : '西四'

/** 宅命相配: both belong to the eastern four, or both to the western. */
export const isSameGroup = (house: Trigram, life: Trigram) =>
  trigramDirections[house].group === trigramDirections[life].group

/** The hour of birth is not asked for: a day counts to the year before when its noon comes before 立春. */
export function lifeTrigramYear(year: number, month?: number, day?: number): number {
  if (!month || !day) return year
  return toBeijingInstant(year, month, day, 12, 0) < findSolarTermTime(year, '立春') ? year - 1 : year
}

const lifeNumberTrigrams = ['', '坎', '坤', '震', '巽', '', '乾', '兑', '艮', '离'] as const

/** 命卦, by a year as `lifeTrigramYear` gives it. */
export function getLifeTrigram(year: number, gender: 'male' | 'female'): Trigram {
  const digit = year % 9 || 9 // what remains when the digits are added up
  const number = gender === 'male' ? 11 - digit : digit + 4
  return lifeNumberTrigrams[number > 9 ? number - 9 : number] || (gender === 'male' ? '坤' : '艮')
}

export type WanderingStar = '伏位' | '生气' | '天医' | '延年' | '绝命' | '五鬼' | '六煞' | '祸害'

/** 大游年: what each trigram sends to the eight directions, in the order of `houseTrigramOrder`. */
const wanderingStarTable: Record<Trigram, string> = {
  坎: '伏位 五鬼 天医 生气 延年 绝命 祸害 六煞',
  艮: '五鬼 伏位 六煞 绝命 祸害 生气 延年 天医',
  震: '天医 六煞 伏位 延年 生气 祸害 绝命 五鬼',
  巽: '生气 绝命 延年 伏位 天医 五鬼 六煞 祸害',
  离: '延年 祸害 生气 天医 伏位 六煞 五鬼 绝命',
  坤: '绝命 生气 祸害 五鬼 六煞 伏位 天医 延年',
  兑: '祸害 延年 绝命 六煞 五鬼 天医 伏位 生气',
  乾: '六煞 天医 五鬼 祸害 绝命 延年 生气 伏位',
}

export function getWanderingStars(trigram: Trigram): Record<Trigram, WanderingStar> {
  const stars = wanderingStarTable[trigram].split(' ')
  return Object.fromEntries(houseTrigramOrder.map((direction, i) => [direction, stars[i]])) as Record<
    Trigram,
    WanderingStar
  >
}
