import { getPlayUrl } from '@/content/live/getPlayUrl'
import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { deleteJson, getJson, getJsonSilent, getRecord, postJson } from '@/core/server/requestClient'
import {
  type LiveHostItem,
  type LivePreview,
  type ReplayDetail,
  type ReplayHome,
  type SentEndSummary,
  toEndSummary,
  toPreview,
  toReplayCard,
  toReplayDetail,
  toReplayItem,
} from './browseRecords'
import { liveCategories, replayHotSearches } from './catalogues'
import {
  type BookingState,
  type LiveRoom,
  type LiveRoomCard,
  type LiveType,
  normalizeLiveRoom,
  toBookingState,
} from './liveRoom'

const typeOfCategory: Partial<Record<string, LiveType>> = { 知识授课: 'knowledge', 电商带货: 'commerce' }

async function getReplays(sort?: string) {
  const answer = await getJson(sort ? path`/live/replays?sortBy=${sort}` : '/live/replays')
  return listIn(answer, 'items').map(toReplayItem)
}

/** The viewers' lists, and what lies before and after a live. */
export const browseCalls = {
  async getPlaza(category = '全部'): Promise<LiveRoomCard[]> {
    const answer = await getJsonSilent(`/live/rooms?pageSize=30${category === '关注的' ? '&followed=1' : ''}`)
    const wanted = typeOfCategory[category]
    return listIn<LiveRoom>(answer, 'rooms', 'data')
      .map(normalizeLiveRoom)
      .filter(({ type }) => !wanted || type === wanted)
  },

  async getWatch(roomId: string): Promise<LiveRoomCard | undefined> {
    const room = await getJsonSilent<LiveRoom | null>(path`/live/rooms/${roomId}`)
    return room ? normalizeLiveRoom(room) : undefined
  },

  async getHosts(filter?: string) {
    const answer = await getJsonSilent(filter ? path`/live/hosts?filter=${filter}` : '/live/hosts')
    return listIn(answer, 'items') as LiveHostItem[]
  },

  getReplays,

  async getReplayHome(): Promise<ReplayHome> {
    const [latest, popular] = await Promise.all([getReplays(), getReplays('popular')])
    return {
      categories: [],
      hotItems: popular.slice(0, 5).map((item) => toReplayCard(item, true)),
      list: latest.map((item) => toReplayCard(item, false)),
      hotSearches: replayHotSearches,
    }
  },

  async getReplayDetail(replayId: string): Promise<ReplayDetail> {
    const replay = toReplayDetail(await getJson(path`/live/replay/${replayId}`))
    if (!replay.id) throw new Error('回放不存在或已下架')
    return replay
  },

  async getPreview(roomId: string): Promise<LivePreview> {
    const preview = toPreview(await getJsonSilent(path`/live/preview/${roomId}`))
    if (!preview.id) throw new Error('直播预告不存在或已取消')
    return preview
  },

  getEndRoom: async (roomId: string) =>
    toEndSummary(await getRecord<SentEndSummary>(path`/live/end/${roomId}`)),
  getPlayUrl,
  getCategories: async () => liveCategories,

  bookRoom: async (roomId: string) =>
    toBookingState(await postJson<BookingState>(path`/live/rooms/${roomId}/book`)),
  unbookRoom: async (roomId: string) =>
    toBookingState(await deleteJson<BookingState>(path`/live/rooms/${roomId}/book`)),
  async getRoomBooking(roomId: string): Promise<BookingState> {
    const sent = Object(await getJsonSilent(path`/live/rooms/${roomId}/bookings`))
    return toBookingState({ booked: sent.isBooked, bookingCount: sent.bookingCount })
  },
  getBookingCount: async (roomId: string) =>
    toBookingState(await getJson<BookingState>(path`/live/rooms/${roomId}/bookings`)).bookingCount,
}
