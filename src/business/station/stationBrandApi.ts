import { partnerApi } from '@/business/partners/partnerApi'
import { defaultThemeColor } from '@/business/partners/station'
import type { FeedItem } from '@/content/feed/feedItem'
import { fetchSmartFeed } from '@/content/feed/smartFeedApi'
import type { Page } from '@/core/page/usePagedList'
import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { getJsonSilent, getRecord } from '@/core/server/requestClient'
import { listContents, type PinnedBoard, toPlainType } from './pinned'

export interface StationBrand {
  id: string
  code: string
  name: string
  logo: string
  intro: string
  themeColor: string
}

/** One card of a station's home: pinned by its master, or of the platform's feed. */
export interface StationHomeItem {
  id: string
  type: string
  title: string
  cover: string
  price?: number
  isLive?: boolean
  /** Only of the feed. */
  platformItem?: FeedItem
}

/** The storefront of a station, which anybody may read. */
export const stationBrandApi = {
  async getBrand(code: string): Promise<StationBrand> {
    const sent = await getRecord<Partial<StationBrand>>(path`/station/brand/${code}/template`)
    return {
      id: sent.id || '',
      code: sent.code || code,
      name: sent.name || '',
      logo: sent.logo || '',
      intro: sent.intro || '',
      themeColor: sent.themeColor || defaultThemeColor,
    }
  },

  getMyStationCode: async () => (await partnerApi.getMyStation()).code || '',

  async getFeed(page = 1, channel = 'recommend'): Promise<Page<StationHomeItem>> {
    const { items, received } = await fetchSmartFeed(page, 20, channel)
    const toHomeItem = (platformItem: FeedItem) => {
      const { id, type, title, cover = '' } = platformItem
      return { id, type, title, cover, platformItem }
    }
    return { items: items.map(toHomeItem), received }
  },

  /** Never rejects: a station stands without them. */
  async getPinnedBoards(code: string): Promise<StationHomeItem[]> {
    const answer = await getJsonSilent(path`/station/brand/${code}/pinned`).catch(() => [])
    return listIn<PinnedBoard>(answer)
      .flatMap(({ slots }) => listContents(slots ?? []))
      .filter(({ id }) => id)
      .map(({ id, contentType, title, cover, price, liveStatus }) => ({
        id,
        type: toPlainType(contentType),
        title: title || '',
        cover: cover || '',
        price,
        isLive: liveStatus === 'live',
      }))
  },
}
