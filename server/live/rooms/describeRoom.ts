import { describePerson } from '@server/base/accounts'
import { findCircle } from '@server/circles/browse/circles'
import { countMarks, toPerson } from '@server/content/marks'
import { openRoom } from '@server/im/rooms'
import { countShownOnline } from '@server/live/office/settings'
import type { LiveRoom } from '@/live/service/liveRoom'
import { describeBooking } from './bookings'
import { countFigures } from './events'
import { chatGroupOf, maySee, type Room, replayUrlOf } from './rooms'

export const countFollowers = (hostId: string) => countMarks('follow', toPerson(hostId))

/** The id of the room's chat group, which is open from now on to all who may see the room. */
export function openChatGroup(room: Room): string {
  openRoom(chatGroupOf(room), (userId) => maySee(room, userId))
  return chatGroupOf(room)
}

export function describeRoom(room: Room, userId?: string): LiveRoom {
  const { id, title, description, cover, status, hostId, circleId, price, productIds } = room
  const { booked, bookingCount } = describeBooking(room, userId)
  const { views, likes } = countFigures(room)
  const circle = findCircle(circleId)
  return {
    id,
    title,
    description,
    cover,
    status,
    user: { ...describePerson(hostId), _count: { followers: countFollowers(hostId) } },
    hostUserId: hostId,
    orientation: room.orientation,
    visibility: room.visibility,
    quality: room.quality,
    chargeType: price ? 'PAID' : 'FREE',
    chargePrice: price || null,
    imGroupId: openChatGroup(room),
    circleId,
    circle: circle && { name: circle.name },
    startTime: room.startTime,
    endTime: room.endTime,
    onlineCount: countShownOnline(room, userId),
    viewCount: views,
    likeCount: likes,
    bookingCount,
    isBooked: booked,
    replayUrl: replayUrlOf(room),
    replayChapters: room.chapters,
    products: productIds.map((productId) => ({ productId })),
    featuredProductId: room.featuredProductId,
    _count: { products: productIds.length },
  }
}
