import { type SentOffer, toExpertOffer } from '@/circles/browse/membership'
import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { recordReader } from '@/core/server/recordReader'
import { getJson, getJsonSilent, postJson } from '@/core/server/requestClient'
import { type Prices, type SentPricing, toExpertPricing } from './pricing'

export interface ExpertStats {
  /** In percent. */
  goodRate: number
  ratingCount: number
}

const toExpertStats = recordReader<ExpertStats>({ goodRate: 0, ratingCount: 0 })

/** The experts of one circle are read with `circleApi.fetchCircleExperts`. */
export const expertApi = {
  async discoverExperts(limit: number, offset = 0) {
    const answer = await getJson(path`/circles/experts/discover?limit=${limit}&offset=${offset}`)
    return listIn<SentOffer>(answer, 'data').map(toExpertOffer)
  },

  /** By the ids of those who have been rated. Never rejects. */
  async fetchExpertStats(expertIds: string[]): Promise<Partial<Record<string, ExpertStats>>> {
    const ids = expertIds.filter(Boolean).join(',')
    if (!ids) return {}
    const answer = await getJsonSilent(path`/consult-calls/expert-stats?expertIds=${ids}`).catch(() => null)
    const stats = Object.entries(Object(answer)).map(([id, one]) => [id, toExpertStats(one)])
    return Object.fromEntries(stats)
  },

  fetchExpertPricing: async (circleId: string, userId: string) =>
    toExpertPricing(await getJson<SentPricing | null>(path`/circles/${circleId}/expert/${userId}`)),

  saveExpertPricing: (circleId: string, prices: Prices) =>
    postJson(path`/circles/${circleId}/expert/config`, prices),
}
