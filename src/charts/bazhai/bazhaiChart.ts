import { sittingFacingLabel } from '@/charts/xuankong/flyingStars'
import type { BazhaiParams } from './bazhaiHistory'
import {
  eastWestLabel,
  getHouseTrigram,
  getLifeTrigram,
  getWanderingStars,
  isSameGroup,
  lifeTrigramYear,
  nineCellOrder,
  type Trigram,
  trigramDirections,
} from './eightMansions'
import { wanderingStarMeanings } from './wanderingStarMeanings'

export interface BazhaiChart {
  house: Trigram
  /** "壬山丙向" */
  label: string
  /** Only with a year of birth. */
  life?: Trigram
}

export function findLifeTrigram({
  gender,
  birthYear,
  birthMonth,
  birthDay,
}: Omit<BazhaiParams, 'customer' | 'sitting'>) {
  return birthYear ? getLifeTrigram(lifeTrigramYear(birthYear, birthMonth, birthDay), gender) : undefined
}

export const castBazhai = (params: BazhaiParams): BazhaiChart => ({
  house: getHouseTrigram(params.sitting),
  label: sittingFacingLabel(params.sitting),
  life: findLifeTrigram(params),
})

/** The eight directions as the board is read, each with the star that a house's or a person's trigram sends there. */
export function listDirections(from: Trigram) {
  const stars = getWanderingStars(from)
  return nineCellOrder.flatMap((trigram) =>
    trigram
      ? {
          trigram,
          ...trigramDirections[trigram],
          star: stars[trigram],
          meaning: wanderingStarMeanings[stars[trigram]],
        }
      : [],
  )
}

export type Direction = ReturnType<typeof listDirections>[number]

/** "坎宅 壬山丙向 · 离命" */
export const summariseBazhai = ({ house, label, life }: BazhaiChart) =>
  `${house}宅 ${label}${life ? ` · ${life}命` : ''}`

export const describeMatch = (house: Trigram, life: Trigram) => (isSameGroup(house, life) ? '相配' : '不配')

/** The chart in words, to be copied. Its stars are always those of the house. */
export const writeBazhaiSummary = ({ house, label, life }: BazhaiChart, customer: string) => [
  `【八宅排盘】${customer && `${customer} · `}${house}宅 ${label}（${eastWestLabel(house)}宅）`,
  life ? `命卦：${life}命（${eastWestLabel(life)}命） · 宅命${describeMatch(house, life)}` : '命卦：未填',
  `八方游年：${listDirections(house)
    .map(({ dirShort, star }) => dirShort + star)
    .join(' · ')}`,
]

/** Where door, bed, stove and toilet should stand among these directions. */
export function adviseLayout({ house, life }: BazhaiChart, directions: Direction[]) {
  const good = directions.filter(({ meaning }) => meaning.isJi)
  const bad = directions.filter(({ meaning }) => !meaning.isJi)
  const name = (list: Direction[]) => list.map(({ dirShort, star }) => `${dirShort}（${star}）`).join('、')
  const advice = [
    { label: '大门', text: `宜开在${name(good)}等吉方，纳吉气入宅。` },
    { label: '主卧', text: `首选${name(good.filter(({ star }) => star !== '伏位'))}，安床利健康感情。` },
    {
      label: '厨灶',
      text: `宜压凶向吉——灶体坐${bad.map(({ dirShort }) => dirShort).join('、')}等凶方，灶口朝向吉方，以火镇凶纳吉。`,
    },
    { label: '厕所', text: `宜设于${name(bad)}等凶方镇压凶气，忌占吉方。` },
  ]
  if (life && !isSameGroup(house, life))
    advice.push({
      label: '宅命不配提示',
      text: `${eastWestLabel(life)}命居${eastWestLabel(house)}宅，宅命气场有别。可切换「命卦盘」以个人吉方为主布置卧室床位、办公位，扬长避短。`,
    })
  return advice
}
