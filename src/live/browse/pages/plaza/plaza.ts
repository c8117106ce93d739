import { getAccessToken } from '@/core/session/session'
import type { LiveReplayItem } from '@/live/service/browseRecords'
import { liveApi } from '@/live/service/liveApi'
import type { LiveRoomCard } from '@/live/service/liveRoom'

export const liveCategoryChips = ['全部', '知识授课', '电商带货', '关注的']

export interface Plaza {
  onAir: LiveRoomCard[]
  announced: LiveRoomCard[]
  replays: LiveReplayItem[]
  needsSignIn?: boolean
}

/** How long a host may be late before the announcement is taken down. */
const patience = 600_000
const mostBookingsAsked = 20

const isUpcoming = ({ status }: LiveRoomCard) => status === 'upcoming'

export const sortRooms = (rooms: LiveRoomCard[]) => ({
  onAir: rooms
    .filter(({ status }) => status === 'live')
    .sort((one, other) => other.viewerCount - one.viewerCount),
  announced: rooms
    .filter(isUpcoming)
    .filter(({ scheduledAtRaw }) => !scheduledAtRaw || Date.parse(scheduledAtRaw) > Date.now() - patience),
})

/** The room stays as it was listed when its bookings cannot be read. */
async function withBooking(room: LiveRoomCard): Promise<LiveRoomCard> {
  const booking = await liveApi.getRoomBooking(room.id).catch(() => undefined)
  return booking ? { ...room, isBooked: booking.booked, viewerCount: booking.bookingCount } : room
}

export async function readPlaza(chip: string): Promise<Plaza> {
  if (chip === '关注的' && !getAccessToken())
    return { onAir: [], announced: [], replays: [], needsSignIn: true }
  const [listed, replays] = await Promise.all([liveApi.getPlaza(chip), liveApi.getReplays()])
  const asked = listed.filter(isUpcoming).slice(0, mostBookingsAsked)
  const rooms = await Promise.all(listed.map((room) => (asked.includes(room) ? withBooking(room) : room)))
  return { ...sortRooms(rooms), replays }
}
