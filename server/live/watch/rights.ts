import { Refusal } from '@server/base/answers'
import { isBlockedBetween } from '@server/content/marks'
import { findSilencing } from '@server/live/console/moderation'
import { countShownOnline, settingsOf } from '@server/live/office/settings'
import { needOnAir, type Room } from '@server/live/rooms/rooms'
import type { WatchContext } from '@/live/service/watchRecords'

export function describeWatchContext(room: Room, userId: string | undefined): WatchContext {
  const { id, status, visibility, hostId } = room
  const { allowComment, allowGift } = settingsOf(hostId).privacy
  const isHost = userId === hostId
  const takesPart = !!userId && status === 'LIVING' && !isBlockedBetween(userId, hostId)
  return {
    room: { id, status, visibility, allowGift },
    viewer: {
      authenticated: Boolean(userId),
      isHost,
      canComment: takesPart && !findSilencing(room, userId),
      canLike: takesPart,
      canGift: takesPart && allowGift && !isHost,
    },
    interaction: { allowComment, allowLike: true, allowGift },
    online: { count: countShownOnline(room, userId), avatars: [] },
  }
}

export function needMayLike(room: Room, userId: string): void {
  needOnAir(room)
  if (!describeWatchContext(room, userId).viewer.canLike) throw new Refusal('当前账号暂不能点赞', 403, 403)
}

export function needMayGive(room: Room, userId: string): void {
  needOnAir(room)
  const { viewer, interaction } = describeWatchContext(room, userId)
  if (!viewer.canGift)
    throw new Refusal(interaction.allowGift ? '当前账号暂不能表达心意' : '本场暂未开放心意互动', 403, 403)
}
