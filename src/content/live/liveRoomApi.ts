import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { deleteJson, getJsonSilent, postJson } from '@/core/server/requestClient'
import { type BookingState, type LiveRoom, type LiveRoomCard, normalizeLiveRoom } from './liveRoom'

const typeOfCategory: Partial<Record<string, LiveRoomCard['type']>> = {
  知识授课: 'knowledge',
  电商带货: 'commerce',
}

/** What any area may ask about live rooms. */
export const liveRoomApi = {
  async getPlaza(category = '全部'): Promise<LiveRoomCard[]> {
    const answer = await getJsonSilent(`/live/rooms?pageSize=30${category === '关注的' ? '&followed=1' : ''}`)
    const wanted = typeOfCategory[category]
    return listIn<LiveRoom>(answer, 'rooms', 'data')
      .map(normalizeLiveRoom)
      .filter(({ type }) => !wanted || type === wanted)
  },

  bookRoom: (roomId: string) => postJson<BookingState>(path`/live/rooms/${roomId}/book`),
  unbookRoom: (roomId: string) => deleteJson<BookingState>(path`/live/rooms/${roomId}/book`),
}
