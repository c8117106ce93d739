import { circleApi } from '@/circles/browse/circleApi'
import type { ExpertOffer } from '@/circles/browse/membership'
import { type ExpertStats, expertApi } from '@/circles/consultation/expertApi'
import { type PagedList, usePagedList } from '@/core/page/usePagedList'

export type RatedOffer = ExpertOffer & { stats?: ExpertStats }

/** One person may be an expert in several circles. */
export const keyOf = ({ circleId, id }: ExpertOffer) => `${circleId}:${id}`

/** The experts of one circle, all at once; without a circle those of all, page by page. */
export function useExperts(circleId: string): PagedList<RatedOffer> {
  const experts: PagedList<RatedOffer> = usePagedList<RatedOffer>({
    idOf: keyOf,
    async fetcher({ page, pageSize }) {
      const offers = circleId
        ? await circleApi.fetchCircleExperts(circleId, { throwOnError: true })
        : await expertApi.discoverExperts(pageSize, (page - 1) * pageSize)
      const stats = await expertApi.fetchExpertStats(offers.map(({ id }) => id))
      const shown = new Set(page > 1 ? experts.list.value.map(keyOf) : [])
      return {
        items: offers.map((offer) => ({
          ...offer,
          circleId: circleId || offer.circleId,
          stats: stats[offer.id],
        })),
        hasMore: !circleId && offers.length === pageSize && offers.some((offer) => !shown.has(keyOf(offer))),
      }
    },
  })
  return experts
}
