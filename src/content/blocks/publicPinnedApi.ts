import { listIn } from '@/core/server/listIn'
import { toQuery } from '@/core/server/path'
import { getJsonSilent, postJsonSilent } from '@/core/server/requestClient'
import { getStoredReferrer } from '@/core/session/referral'

/** The pages on which a station may pin things. */
export type StationPinnedBoard = 'home' | 'course' | 'mall' | 'ebook' | 'article' | 'agent' | 'live' | 'video'

export interface StationPinnedItem {
  /** "course", "product", "circle", "agent", "ebook", "article", "video" or "live_room". */
  contentType: string
  id: string
  title: string
  cover?: string
  price?: number
  /** "live" while it is on air. */
  liveStatus?: string
}

export interface StationPinnedSet {
  /** Absent when nobody's station has brought this person. */
  station?: { id: string; name: string; userId: string }
  items: StationPinnedItem[]
}

export const publicPinnedApi = {
  async getCurrent(board: StationPinnedBoard): Promise<StationPinnedSet> {
    const query = toQuery({ board, ref: getStoredReferrer() })
    const answer = Object(await getJsonSilent(`/public/station-pinned?${query}`))
    return { station: answer.station, items: listIn(answer, 'items') as StationPinnedItem[] }
  },

  /** Credits the station. Nobody waits for it. */
  reportClick(stationId: string): void {
    if (!stationId) return
    postJsonSilent('/commission/channel-click', {
      subjectType: 'STATION',
      subjectId: stationId,
      targetType: 'SHOP_ALL',
    }).catch(() => {})
  },
}
