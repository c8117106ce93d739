import { daysAgo, keep } from '@server/base/records'
import type { Room } from '@server/live/rooms/rooms'

const serverUrl = 'rtmp://push.modeng.example/push/'

const keys = keep(() => new Map<string, { streamKey: string; expiresAt: string }>())

/** For the room's host alone. A key holds for a day, and is the same whenever it is asked for in that time. */
export function issuePushAddress({ id }: Room) {
  let key = keys.records.get(id)
  if (!key || key.expiresAt <= daysAgo(0)) {
    key = { streamKey: `room_${id}?sign=${crypto.randomUUID().replaceAll('-', '')}`, expiresAt: daysAgo(-1) }
    keys.records.set(id, key)
  }
  return { ...key, serverUrl, pushUrl: serverUrl + key.streamKey, ingestMode: 'TRTC_RTMP' }
}
