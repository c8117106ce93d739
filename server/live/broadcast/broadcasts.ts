import { Refusal } from '@server/base/answers'
import { keep } from '@server/base/records'
import { onRoom } from '@server/live/rooms/life'
import type { Room } from '@server/live/rooms/rooms'
import { createMp4Cutter } from './mp4Cutter'
import { listPresent } from './rtcRooms'

/** A quarter of an hour, which is about 50 MB. The replay of a longer live has its end only. */
const keptSegments = 900
const leaseLength = 60_000
/** A broadcast from which nothing has come for so long has broken off. */
const silentAfter = 15_000

/** One run of the host's recorder; a reload or a lost piece begins the next. */
interface Take {
  id: string
  number: number
  cut: ReturnType<typeof createMp4Cutter>
  head?: Buffer
}

export interface Segment {
  number: number
  take: Take
  seconds: number
  bytes: Buffer
}

/** What a host sends from their phone. */
export interface Broadcast {
  /** Part of its addresses, which only those who may see the room are told. */
  key: string
  take?: Take
  segments: Segment[]
  fedAt: number
  leasedUntil: number
  isOver: boolean
}

/** By the room's id. */
const broadcasts = keep(() => new Map<string, Broadcast>())

function broadcastOf({ id }: Room): Broadcast {
  const known = broadcasts.records.get(id)
  const broadcast = known ?? {
    key: crypto.randomUUID(),
    segments: [],
    fedAt: 0,
    leasedUntil: 0,
    isOver: false,
  }
  broadcasts.records.set(id, broadcast)
  return broadcast
}

export const findBroadcast = (key: string) => [...broadcasts.records.values()].find((one) => one.key === key)

const addressOf = (room: Room, list: 'live' | 'replay') =>
  `/api/v1/dev/rtc/streams/${broadcastOf(room).key}/${list}.m3u8`

onRoom('started', (room) => {
  if (room.orientation === 'portrait') room.stream = { hls: addressOf(room, 'live'), streamMode: 'ORIGIN' }
})

onRoom('ended', (room) => {
  const broadcast = broadcastOf(room)
  broadcast.isOver = true
  if (broadcast.segments.length) room.recordingUrl = addressOf(room, 'replay')
})

export function addPiece(room: Room, takeId: string, piece: Uint8Array): void {
  const broadcast = broadcastOf(room)
  const { segments } = broadcast
  const last = segments.at(-1)
  const take =
    broadcast.take?.id === takeId
      ? broadcast.take
      : { id: takeId, number: last ? last.take.number + 1 : 0, cut: createMp4Cutter() }
  try {
    for (const cut of take.cut(piece)) {
      if ('head' in cut) take.head = cut.head
      else {
        segments.push({
          number: (segments.at(-1)?.number ?? -1) + 1,
          take,
          seconds: cut.seconds,
          bytes: cut.segment,
        })
        broadcast.fedAt = Date.now()
      }
    }
  } catch {
    throw new Refusal('无法识别的直播画面')
  }
  broadcast.take = take
  segments.splice(0, segments.length - keptSegments)
}

/** Answers whether what the host sends can reach the viewers. */
export function renewLease(room: Room): boolean {
  broadcastOf(room).leasedUntil = Date.now() + leaseLength
  return listPresent(room).some(({ userId }) => userId === room.hostId)
}

export function withdrawLease(room: Room): void {
  broadcastOf(room).leasedUntil = 0
}

/** A seeded room shows its sample film whenever its host sends nothing. Guests count as mixed in while the lease holds. */
export function describePlayback(room: Room): Room['stream'] {
  const { fedAt, leasedUntil } = broadcastOf(room)
  if (Date.now() - fedAt > silentAfter) return room.stream
  const hasGuests = listPresent(room).some(({ userId }) => userId !== room.hostId)
  return {
    hls: addressOf(room, 'live'),
    streamMode: hasGuests && Date.now() < leasedUntil ? 'MIXED' : 'ORIGIN',
  }
}
