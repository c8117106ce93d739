import { currentUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { isFollowing } from '@server/content/marks'
import { courses, isListed } from '@server/courses/catalogue/courses'
import { countShownOnline } from '@server/live/office/settings'
import { describeBooking } from '@server/live/rooms/bookings'
import { countFigures } from '@server/live/rooms/events'
import {
  findRoom,
  inListOrder,
  isOver,
  listShownRooms,
  needRoom,
  type Room,
  secondsOnAir,
} from '@server/live/rooms/rooms'
import { Hono } from 'hono'
import type { LivePreview, SentEndSummary } from '@/live/service/browseRecords'
import { mapLiveStatus } from '@/live/service/liveRoom'
import { describeHost, listHosts } from './hosts'
import { describeReplay, describeReplayDetail } from './replays'

export const routes = new Hono()

routes.get('/live/hosts', (c) => {
  const userId = currentUser(c)?.id
  const filter = c.req.query('filter')
  const items = listHosts(userId).filter(
    ({ isLive, hostId }) =>
      (filter !== 'live' || isLive) && (filter !== 'followed' || isFollowing(userId, hostId)),
  )
  return c.json(success({ items }))
})

routes.get('/live/replays', (c) => {
  const items = listShownRooms(currentUser(c)?.id)
    .filter(({ status }) => status === 'REPLAY')
    .sort(inListOrder)
    .map(describeReplay)
  if (c.req.query('sortBy') === 'popular') items.sort((one, other) => other.viewers - one.viewers)
  return c.json(success({ items }))
})

routes.get('/live/replay/:id', (c) => {
  const userId = currentUser(c)?.id
  const room = findRoom(c.req.param('id')) && needRoom(c.req.param('id'), userId)
  if (room?.status === 'ENDED')
    throw new Refusal(room.isRecorded ? '回放正在生成，请稍后再来' : '这场直播没有录制回放')
  if (room?.status !== 'REPLAY') throw new Refusal('回放不存在或已下架', 404, 404)
  return c.json(success(describeReplayDetail(room, userId)))
})

routes.get('/live/preview/:id', (c) => {
  const userId = currentUser(c)?.id
  if (!findRoom(c.req.param('id'))) throw new Refusal('直播预告不存在或已取消', 404, 404)
  const room = needRoom(c.req.param('id'), userId)
  const { id, status, title, cover, tags, description } = room
  const { booked, bookingCount } = describeBooking(room, userId)
  const preview: LivePreview = {
    ...describeHost(room),
    id,
    status,
    title,
    cover,
    tags,
    scheduledAt: room.startTime,
    isBooked: booked,
    bookedCount: bookingCount,
    estimatedDuration: room.plannedMinutes,
    descriptionLines: description ? description.split('\n') : [],
  }
  return c.json(success(preview))
})

const recommendLives = ({ hostId }: Room, userId: string | undefined) =>
  listShownRooms(userId)
    .filter((room) => room.hostId === hostId && !isOver(room))
    .sort(inListOrder)
    .slice(0, 3)
    .map((room) => ({
      id: room.id,
      title: room.title,
      cover: room.cover,
      status: mapLiveStatus(room.status),
      viewers: countShownOnline(room, userId),
      bookedCount: describeBooking(room).bookingCount,
    }))

const recommendCourses = ({ hostId, circleId }: Room) =>
  courses.records
    .filter((course) => isListed(course) && (course.teacherId === hostId || course.circleId === circleId))
    .slice(0, 4)
    .map(({ id, title, cover, price, lessons }) => ({ id, title, cover, price, lessons: lessons.length }))

routes.get('/live/end/:id', (c) => {
  const userId = currentUser(c)?.id
  const room = needRoom(c.req.param('id'), userId)
  if (!isOver(room)) throw new Refusal('这场直播还没有结束')
  const { id, title, cover, tags } = room
  const { views, peakOnline, likes, giftCoin } = countFigures(room)
  const summary: SentEndSummary = {
    room: {
      ...describeHost(room),
      id,
      title,
      cover,
      tags,
      viewerCount: views,
      peakViewers: peakOnline,
      likeCount: likes,
      giftCoin,
      duration: secondsOnAir(room),
      hasReplay: room.status === 'REPLAY',
    },
    recommendLives: recommendLives(room, userId),
    recommendCourses: recommendCourses(room),
  }
  return c.json(success(summary))
})
