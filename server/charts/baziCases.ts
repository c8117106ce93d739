import { success } from '@server/base/answers'
import { keep } from '@server/base/records'
import { Hono } from 'hono'
import { computeFourPillars } from '@/charts/calendar/fourPillars'
import type { SimilarCase } from '@/charts/cases/caseLibraryApi'
import { readText } from './engines/parameters'
import { readParameters } from './paipan'

/** A real life beside the chart it began with. */
export interface BaziCase {
  id: string
  title: string
  source: 'CELEBRITY' | 'CLASSIC' | 'CURATED' | 'USER'
  gender: 'male' | 'female'
  birthYear: number
  birthMonth: number
  birthDay: number
  birthHour: number
}

type Row = [title: string, source: BaziCase['source'], gender: BaziCase['gender'], ...birth: number[]]

const rows: Row[] = [
  ['京剧名家，八岁学戏，四大名旦之首', 'CELEBRITY', 'male', 1894, 10, 22, 8],
  ['新文化学者，二十六岁执教北大', 'CELEBRITY', 'male', 1891, 12, 17, 14],
  ['现代派诗人、翻译家，一生与书为伴', 'CELEBRITY', 'female', 1911, 7, 17, 10],
  ['中学语文教师，三十五岁辞职办书院', 'USER', 'male', 1990, 1, 1, 12],
  ['桥梁工程师，常年驻外，晚婚', 'CURATED', 'male', 1990, 1, 1, 8],
  ['非遗漆艺传人，二十九岁自立门户', 'USER', 'female', 1990, 1, 1, 16],
  ['儿科医生，母女两代行医', 'CURATED', 'female', 1990, 1, 1, 6],
  ['古琴斫制师，中年习艺，大器晚成', 'USER', 'male', 1983, 10, 2, 20],
  ['县城书店店主，三次搬迁仍在营业', 'USER', 'female', 1985, 3, 9, 12],
  ['天文台研究员，夜里工作白天读经', 'CURATED', 'male', 1992, 8, 16, 10],
]

export const cases = keep(() =>
  rows.map(([title, source, gender, birthYear, birthMonth, birthDay, birthHour], i): BaziCase => {
    const birth = { birthYear, birthMonth, birthDay, birthHour }
    return { id: `${501 + i}`, title, source, gender, ...birth }
  }),
)

const pillarLabels = { year: '年', month: '月', day: '日', hour: '时' } as const

export const routes = new Hono()

/** Lives that began with the same day pillar and two more of the others. */
routes.post('/bazi-cases/similar', async (c) => {
  const body = await readParameters(c)
  const similar = cases.records.flatMap((one): SimilarCase[] => {
    const pillars = computeFourPillars(one.birthYear, one.birthMonth, one.birthDay, one.birthHour)
    const same = (['year', 'month', 'day', 'hour'] as const).filter(
      (key) => pillars[key].gan + pillars[key].zhi === readText(body, key),
    )
    if (same.length < 3 || !same.includes('day')) return []
    return [
      { id: one.id, title: one.title, source: one.source, samePillars: same.map((key) => pillarLabels[key]) },
    ]
  })
  return c.json(success({ items: similar.slice(0, Number(body.limit) || 5), total: similar.length }))
})
