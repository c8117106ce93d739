import { listIn } from '@/core/server/listIn'
import { getJson, postJson } from '@/core/server/requestClient'

export interface ClassicQuotation {
  quote: string
  bookTitle: string
  chapterTitle: string
  bookId: string
  chapterId: string
}

export const pillarLabels = { nian: '年柱', yue: '月柱', ri: '日柱', shi: '时柱' }
export type Pillar = keyof typeof pillarLabels
export const pillars = Object.keys(pillarLabels) as Pillar[]

/** Four pillars without name or birth. */
export interface ChartCard {
  siZhu: Record<Pillar, { ganZhi: string; ganShiShen: string; zhiShiShen: string; nayin: string }>
  ganZhiText: string
  riZhu: string
  wuXing: { desc: string }
}

export interface SavedChart {
  id: string
  clientName?: string
  createdAt?: string
}

export interface SimilarCase {
  postId: string
  title: string
  isOwn?: boolean
  qualityScore?: number
  excerpt?: string
}

async function ask<Answer>(address: string, body: object): Promise<Partial<Answer>> {
  return (await postJson<Partial<Answer> | null>(address, body)) ?? {}
}

export const assistApi = {
  suggestTitles: async (content: string) =>
    (await ask<{ titles: string[] }>('/ai/publish/optimize-title', { content })).titles ?? [],

  suggestTags: async (content: string) =>
    (await ask<{ tags: string[] }>('/ai/publish/suggest-tags', { content })).tags ?? [],

  /** A server that cannot paint answers with a description instead. */
  makeCover: (prompt: string) =>
    ask<{ imageUrl: string; designPrompt: string }>('/ai/publish/generate-cover', { prompt }),

  typeset: (text: string) =>
    ask<{ changed: boolean; formatted: string; warning: string }>('/ai/publish/typeset', { text }),

  polish: async (text: string) =>
    (await ask<{ polished: string }>('/ai/publish/polish', { text })).polished ?? '',

  async findQuotations(content: string) {
    const text = content.trim().slice(0, 2000)
    const { keywords, items } = await ask<{ keywords: string[]; items: ClassicQuotation[] }>(
      '/ai/creation/classic-quotes',
      { text },
    )
    return { keywords: keywords ?? [], items: items ?? [] }
  },

  async findCases(content: string, allTags: string[]) {
    const tags = allTags
      .map((tag) => tag.trim())
      .filter(Boolean)
      .slice(0, 5)
    const body = { text: content.trim().slice(0, 1000), tags: tags.length ? tags : undefined }
    return (await ask<{ items: SimilarCase[] }>('/ai/creation/similar-cases', body)).items ?? []
  },

  makeChartCard: (source: Record<Pillar, string> | { paipanRecordId: string }) =>
    postJson<ChartCard>('/ai/creation/paipan-card', source),

  listSavedCharts: async () =>
    listIn(await getJson('/paipan/bazi?page=1&pageSize=20'), 'records') as SavedChart[],
}
