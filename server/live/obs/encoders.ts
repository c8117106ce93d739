import { daysAgo, keep } from '@server/base/records'
import { isOver, type Room, rooms } from '@server/live/rooms/rooms'
import type { LiveQuality } from '@/live/service/liveRoom'

/** What the streaming service knows of the encoder of one room. */
interface Link {
  connectedAt?: string
  disconnectedAt?: string
}

export const takesEncoder = (room: Room) => room.orientation === 'landscape' && !isOver(room)

const links = keep(() => new Map<string, Link>())

/** A room that was on air before the server started has had its encoder since then. */
const linkOf = (room: Room): Link =>
  links.records.get(room.id) ?? (room.status === 'LIVING' ? { connectedAt: room.startTime } : {})

export function isConnected(room: Room): boolean {
  const { connectedAt, disconnectedAt } = linkOf(room)
  return takesEncoder(room) && Boolean(connectedAt) && !disconnectedAt
}

export const listEncoderRooms = () => rooms.records.filter(takesEncoder)

export function setConnected(room: Room, connects: boolean): void {
  if (connects === isConnected(room)) return
  const now = daysAgo(0)
  links.records.set(room.id, connects ? { connectedAt: now } : { ...linkOf(room), disconnectedAt: now })
}

/** The bitrate in Kbps. */
export const encodings: Record<LiveQuality, { resolution: string; bitrate: number; fps: number }> = {
  basic: { resolution: '960×540', bitrate: 1500, fps: 25 },
  hd: { resolution: '1280×720', bitrate: 3000, fps: 30 },
  uhd: { resolution: '1920×1080', bitrate: 5000, fps: 30 },
}

export function describeStream(room: Room) {
  const { connectedAt = '', disconnectedAt } = linkOf(room)
  const times = {
    connectedAt: connectedAt || null,
    disconnectedAt,
    lastEventAt: disconnectedAt ?? connectedAt,
  }
  if (!isConnected(room))
    return {
      ...times,
      roomStatus: room.status,
      status: 'offline',
      reason: disconnectedAt && '推流端断开连接',
    }
  return {
    ...times,
    roomStatus: room.status,
    status: 'online',
    durationSeconds: Math.floor((Date.now() - Date.parse(connectedAt)) / 1000),
    metrics: { ...encodings[room.quality], droppedFrames: 0 },
  }
}
