import type { AlmanacStar, LunarDay } from '@/charts/calendar/lunar'
import { type ElementKey, elementNames } from './elements'
import type { Luck } from './luck'

export interface FlyingStarChart {
  key: 'year' | 'month' | 'day' | 'hour'
  /** "流年" */
  label: string
  /** "五黄-廉贞星(土)" */
  centerInfo: string
  /** South is in the top row. */
  stars: FlyingStarCell[]
}

export interface FlyingStarCell extends NineStar {
  /** "巽宫" */
  palace: string
  direction: string
  key: string
  num: number
}

interface NineStar {
  star: string
  wuxing: ElementKey
  positionName: string
  keywords: string[]
  luck: Luck
}

const nineStarNumbers = '一二三四五六七八九'

const nineStars: NineStar[] = [
  toStar('一白贪狼星', 'water', '桃花位', '偏财 升职 桃花', 'good'),
  toStar('二黑巨门星', 'earth', '病符位', '小病 忧愁 抑郁', 'bad'),
  toStar('三碧禄存星', 'wood', '小人位', '是非 口舌 情绪', 'bad'),
  toStar('四绿文昌星', 'wood', '文昌位', '文昌 学业 事业', 'good'),
  toStar('五黄廉贞星', 'earth', '五黄煞', '病毒 灾祸 血光', 'bad'),
  toStar('六白武曲星', 'metal', '事业位', '偏财 贵人 文昌', 'good'),
  toStar('七赤破军星', 'metal', '破财位', '官非 破财 贼劫', 'bad'),
  toStar('八白左辅星', 'earth', '正财位', '正财 加薪 置业', 'good'),
  toStar('九紫右弼星', 'fire', '喜神位', '添丁 喜庆 姻缘', 'good'),
]

function toStar(
  star: string,
  wuxing: ElementKey,
  positionName: string,
  keywords: string,
  luck: Luck,
): NineStar {
  return { star, wuxing, positionName, keywords: keywords.split(' '), luck }
}

/** How far each palace is from the centre on the way that the stars fly. */
const flyingStarPalaces = [
  { palace: '巽宫', direction: '东南', key: 'SE', offset: -1 },
  { palace: '离宫', direction: '正南', key: 'S', offset: 4 },
  { palace: '坤宫', direction: '西南', key: 'SW', offset: -3 },
  { palace: '震宫', direction: '正东', key: 'E', offset: -2 },
  { palace: '中宫', direction: '中', key: 'CENTER', offset: 0 },
  { palace: '兑宫', direction: '正西', key: 'W', offset: 2 },
  { palace: '艮宫', direction: '东北', key: 'NE', offset: 3 },
  { palace: '坎宫', direction: '正北', key: 'N', offset: -4 },
  { palace: '乾宫', direction: '西北', key: 'NW', offset: 1 },
]

export const buildFlyingStarCharts = (day: LunarDay): FlyingStarChart[] => [
  buildFlyingStarGrid('year', '流年', numberOf(day.yearStar)),
  buildFlyingStarGrid('month', '流月', numberOf(day.monthStar)),
  buildFlyingStarGrid('day', '流日', numberOf(day.dayStar)),
  buildFlyingStarGrid('hour', '流时', numberOf(day.hourStar)),
]

export function buildFlyingStarGrid(
  key: FlyingStarChart['key'],
  label: string,
  centre: number,
): FlyingStarChart {
  const { star, wuxing } = nineStars[centre - 1]
  return {
    key,
    label,
    centerInfo: `${star.slice(0, 2)}-${star.slice(2)}(${elementNames[wuxing]})`,
    stars: flyingStarPalaces.map(({ offset, ...palace }) => {
      const num = ((centre + offset + 8) % 9) + 1
      return { ...palace, num, ...nineStars[num - 1] }
    }),
  }
}

/** "吉" or "凶", and nothing for a star that is none of the nine. */
export function getStarLuck({ number }: AlmanacStar): string {
  const luck = nineStars[nineStarNumbers.indexOf(number)]?.luck
  return luck ? { good: '吉', bad: '凶', neutral: '' }[luck] : ''
}

const numberOf = ({ number }: AlmanacStar) => nineStarNumbers.indexOf(number) + 1 || 5
