import { seasonExerciseGuide, seasonMoodGuide } from '@/charts/seasons/health/seasonGuides'
import { quoteDailyCare, type SolarTermInfo } from '@/charts/seasons/terms/solarTermInfo'

export interface MarketingCopy {
  hooks: string[]
  longCopy: string
  tags: string[]
}

/** What a teacher can paste into a group or a feed. */
export function buildMarketingCopy(term: SolarTermInfo): MarketingCopy {
  const { name, season, meaning, foods } = term
  return {
    hooks: [
      `${name}已至：${meaning}。顺时而养，正当其时。`,
      `一年养生看节气，${name}这样吃、这样动，全家受用。`,
      `${name}养生要点 3 条，转给需要的人。`,
      `跟着节气过日子——${name}${season}季养生清单来了。`,
    ],
    longCopy: [
      `【${name}·${season}季养生】${meaning}`,
      `饮食：应季宜食${foods.slice(0, 3).join('、')}等，顺时而补。`,
      `起居：${quoteDailyCare(term)}。`,
      `运动：${seasonExerciseGuide[season].items[0]}。`,
      `情志：${seasonMoodGuide[season].items[0]}。`,
      '顺四时而养，与天地同频。',
    ].join('\n'),
    tags: [`#${name}`, '#二十四节气', '#节气养生', `#${season}季养生`, '#顺时而养'],
  }
}
