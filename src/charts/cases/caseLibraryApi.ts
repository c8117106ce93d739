import { listIn } from '@/core/server/listIn'
import { postJson } from '@/core/server/requestClient'

export interface CasePillars {
  year: string
  month: string
  day: string
  hour: string
}

export interface SimilarCase {
  id: string
  title: string
  source: string
  /** 年 月 日 时: which pillars it shares. */
  samePillars: string[]
}

export const caseSourceLabels: Partial<Record<string, string>> = {
  CELEBRITY: '名人',
  CLASSIC: '古籍',
  CURATED: '平台整理',
  USER: '同好投稿',
}

export const caseLibraryApi = {
  async similar(pillars: CasePillars, limit = 5): Promise<{ items: Partial<SimilarCase>[]; total: number }> {
    const answer = await postJson('/bazi-cases/similar', { ...pillars, limit })
    return { items: listIn<SimilarCase>(answer, 'items'), total: Number(Object(answer).total) || 0 }
  },
}
