import { describePerson } from '@server/base/accounts'
import { inBeijing } from '@server/base/beijingTime'
import { findCircle } from '@server/circles/browse/circles'
import { comments, listComments } from '@server/content/comments'
import { countFigures, listEvents } from '@server/live/rooms/events'
import { type Room, replayUrlOf, roomTarget, secondsOnAir } from '@server/live/rooms/rooms'
import { findProduct } from '@server/shop/products'
import { formatLiveStartTime, formatMonthDay, formatRunningTime } from '@/core/format'
import type { LiveReplayItem, ReplayDetail } from '@/live/service/browseRecords'
import './firstTalk'
import { describeHost, isVerified } from './hosts'

export const describeReplay = (room: Room): LiveReplayItem => ({
  ...describeHost(room),
  id: room.id,
  title: room.title,
  cover: room.cover,
  replayUrl: replayUrlOf(room) ?? '',
  duration: secondsOnAir(room),
  viewers: countFigures(room).views,
  category: room.tags.slice(0, 2).join(' · '),
  dateText: formatMonthDay(inBeijing(room.endTime)),
})

function momentOf(room: Room, time: string): string {
  const seconds = (Date.parse(time) - Date.parse(room.startTime ?? time)) / 1000
  return formatRunningTime(Math.min(Math.max(0, seconds), secondsOnAir(room)))
}

/** What the host has answered is a question; all else is discussion. */
function describeTalk(room: Room, readerId: string | undefined) {
  const said = listComments(roomTarget(room), readerId)
    .reverse()
    .map(({ id, userId, content, createdAt }) => ({
      id,
      content,
      timeDisplay: momentOf(room, createdAt),
      userName: describePerson(userId).nickname,
      isHost: userId === room.hostId,
      answer: comments.records.find((one) => one.parentId === id && one.userId === room.hostId)?.content,
    }))
  const answererName = describePerson(room.hostId).nickname
  return {
    discussions: said.filter(({ answer }) => !answer),
    qaList: said.flatMap(({ id, timeDisplay, userName, content, answer }) =>
      answer ? { id, timeDisplay, questionerName: userName, question: content, answererName, answer } : [],
    ),
  }
}

/** Goods count as mentioned when they were first sold; those that nobody bought, one to a chapter. */
function describeProducts(room: Room): ReplayDetail['products'] {
  return room.productIds.flatMap((id, place) => {
    const product = findProduct(id)
    if (!product) return []
    const { title, cover, price, originalPrice, salesCount } = product
    const sale = listEvents(room, 'sale').find(({ productId }) => productId === id)
    const mentionTimeDisplay = sale
      ? momentOf(room, sale.createdAt)
      : formatRunningTime(room.chapters[place + 1]?.t ?? 0)
    return { id, name: title, cover, price, originalPrice, sales: salesCount, mentionTimeDisplay }
  })
}

export function describeReplayDetail(room: Room, readerId: string | undefined): ReplayDetail {
  const { duration, viewers, ...replay } = describeReplay(room)
  return {
    ...replay,
    ...describeTalk(room, readerId),
    duration: formatRunningTime(duration),
    startTime: formatLiveStartTime(inBeijing(room.startTime)),
    isVerified: isVerified(room.hostId),
    viewerCount: viewers,
    likeCount: countFigures(room).likes,
    circleId: room.circleId,
    circleName: findCircle(room.circleId)?.name,
    chapters: room.chapters.map(({ t, title, description }, index) => ({
      id: String(index + 1),
      title,
      description,
      timeDisplay: formatRunningTime(t),
    })),
    products: describeProducts(room),
  }
}
