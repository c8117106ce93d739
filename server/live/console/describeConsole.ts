import { describePerson } from '@server/base/accounts'
import { inBeijing } from '@server/base/beijingTime'
import { newestFirst } from '@server/base/records'
import { listComments } from '@server/content/comments'
import { listMarksOn, toPerson } from '@server/content/marks'
import { countOnline } from '@server/live/rooms/audience'
import { openChatGroup } from '@server/live/rooms/describeRoom'
import { countFigures, listEvents } from '@server/live/rooms/events'
import { type Room, roomTarget, secondsOnAir } from '@server/live/rooms/rooms'
import { describeProduct, findProduct } from '@server/shop/products'
import { formatClockTime, roundPrice } from '@/core/format'
import { formatGiftText } from '@/live/room/groupMessages'
import type { ConsoleProduct, DanmakuEntry } from '@/live/service/studioRecords'

const shownComments = 50
/** Pieces that goods must have sold in this room to be called hot. */
const hotFrom = 10

/** The last comments and gifts, the oldest first. */
function listDanmaku(room: Room): DanmakuEntry[] {
  const comments = listComments(roomTarget(room), room.hostId).map((one) => ({ ...one, isVip: false }))
  const gifts = listEvents(room, 'gift').map((one) => ({
    ...one,
    content: formatGiftText({ giftName: one.name, quantity: one.quantity }),
    isVip: true,
  }))
  return [...comments, ...gifts.reverse()]
    .sort(newestFirst)
    .slice(0, shownComments)
    .reverse()
    .map(({ id, userId, content, createdAt, isVip }) => ({
      id,
      userId,
      user: describePerson(userId).nickname,
      content,
      time: formatClockTime(inBeijing(createdAt)),
      level: 0,
      isVip,
    }))
}

function listProducts(room: Room): ConsoleProduct[] {
  const sales = listEvents(room, 'sale')
  return room.productIds.flatMap((id) => {
    const product = findProduct(id)
    if (!product) return []
    const sold = sales.reduce((sum, sale) => sum + (sale.productId === id ? sale.quantity : 0), 0)
    return {
      id,
      name: product.title,
      price: roundPrice(describeProduct(product).effectivePrice),
      stock: product.stock,
      sold,
      isLive: id === room.featuredProductId,
      isHot: sold >= hotFrom,
    }
  })
}

/** The part of all viewers who have spoken, liked or given. */
function describeInteraction(room: Room, views: number): string {
  const deeds = [
    ...listComments(roomTarget(room), room.hostId),
    ...listEvents(room, 'like'),
    ...listEvents(room, 'gift'),
  ]
  const people = new Set(deeds.map(({ userId }) => userId).filter((userId) => userId !== room.hostId))
  return `${Number(((100 * people.size) / Math.max(views, people.size, 1)).toFixed(1))}%`
}

export function describeConsole(room: Room) {
  const { title, quality, hostId, startTime = '' } = room
  const { views, peakOnline, giftCoin } = countFigures(room)
  const follows = listMarksOn('follow', toPerson(hostId))
  return {
    title,
    quality,
    imGroupId: openChatGroup(room),
    liveDurationSeconds: secondsOnAir(room),
    stats: {
      onlineCount: countOnline(room),
      totalViews: views,
      newFollowers: follows.filter(({ createdAt }) => createdAt >= startTime).length,
      newFollowersAvailable: true,
      totalGift: giftCoin,
      totalSales: roundPrice(listEvents(room, 'sale').reduce((sum, { amount }) => sum + amount, 0)),
      peakOnline,
      interactionRate: describeInteraction(room, views),
    },
    danmaku: listDanmaku(room),
    products: listProducts(room),
  }
}
