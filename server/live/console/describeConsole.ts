import { describePerson, findAccount, isMember } from '@server/base/accounts'
import { listComments } from '@server/content/comments'
import { listMarksOn, toPerson } from '@server/content/marks'
import { countOnline } from '@server/live/rooms/audience'
import { openChatGroup } from '@server/live/rooms/describeRoom'
import { countFigures, listEvents } from '@server/live/rooms/events'
import { type Room, roomTarget, secondsOnAir } from '@server/live/rooms/rooms'
import { describeProduct, findProduct } from '@server/shop/products'
import { formatClockTime, roundPrice } from '@/core/format'
import type { ConsoleProduct, DanmakuEntry } from '@/live/service/studioRecords'

const shownComments = 50
/** Pieces that goods must have sold in this room to be called hot. */
const hotFrom = 10

/** The last ones, the oldest first. */
const listDanmaku = (room: Room): DanmakuEntry[] =>
  listComments(roomTarget(room), room.hostId)
    .slice(0, shownComments)
    .reverse()
    .map(({ id, userId, content, createdAt }) => ({
      id,
      userId,
      user: describePerson(userId).nickname,
      content,
      time: formatClockTime(createdAt),
      level: 0,
      isVip: isMember(findAccount(userId)),
    }))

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
    },
    danmaku: listDanmaku(room),
    products: listProducts(room),
  }
}
