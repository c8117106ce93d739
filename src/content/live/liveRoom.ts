/** A live room as the server sends it. */
export interface LiveRoom {
  id?: string
  title?: string
  cover?: string
  /** "WAITING", "LIVING", "ENDED" or "REPLAY". */
  status?: string
  /** The host. */
  user?: { id?: string; nickname?: string; avatar?: string }
  startTime?: string
  onlineCount?: number
  viewCount?: number
  bookingCount?: number
  /** By whoever asks. */
  isBooked?: boolean
  replayUrl?: string
  _count?: { products?: number }
}

export interface LiveRoomCard {
  id: string
  title: string
  cover: string
  hostName: string
  hostAvatar: string
  status: 'live' | 'upcoming' | 'replay'
  /** Who is watching, has booked or has watched: whichever the status asks for. */
  viewerCount: number
  isBooked: boolean
  type: 'commerce' | 'knowledge'
  replayUrl?: string
}

export interface BookingState {
  booked: boolean
  bookingCount: number
}

const cardStatuses: Partial<Record<string, LiveRoomCard['status']>> = { LIVING: 'live', WAITING: 'upcoming' }

export const toLiveCardStatus = (status = '') => cardStatuses[status.toUpperCase()] ?? 'replay'

export function normalizeLiveRoom(room: LiveRoom): LiveRoomCard {
  const status = toLiveCardStatus(room.status)
  return {
    id: room.id ?? '',
    title: room.title ?? '',
    cover: room.cover ?? '',
    hostName: room.user?.nickname ?? '',
    hostAvatar: room.user?.avatar ?? '',
    status,
    viewerCount: { live: room.onlineCount, upcoming: room.bookingCount, replay: room.viewCount }[status] ?? 0,
    isBooked: Boolean(room.isBooked),
    type: room._count?.products ? 'commerce' : 'knowledge',
    replayUrl: room.replayUrl || undefined,
  }
}
