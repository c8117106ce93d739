import { toBeijingDate } from '@server/base/beijingTime'
import { listNotifications } from '@server/base/notify'
import { academyId, memberId, poetId, readerId } from '@server/base/people'
import { resetRecords } from '@server/base/records'
import { findCourse, listCourses } from '@server/business/offline/courses'
import { listEvents } from '@server/business/offline/events'
import { callAs } from '@server/testing/callAs'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

beforeEach(() => {
  vi.setSystemTime('2026-03-05T10:00:00+08:00') // a Thursday
  resetRecords()
})
afterEach(() => vi.useRealTimers())

const say = async (...call: Parameters<typeof callAs>) => (await callAs(...call)).message

test('the last seat goes to one person, and is free again once they cancel', async () => {
  const { data: ticket } = await callAs(memberId, 'POST /offline/courses/9822/register')
  expect(ticket.verifyCode).toMatch(/^\d{6}$/)
  expect(await say(memberId, 'POST /offline/courses/9822/register')).toBe('你已报名这门课程')
  expect(await say(poetId, 'POST /offline/courses/9822/register')).toBe('名额已满')
  expect((await callAs(poetId, 'GET /offline/courses/9822/my-registration')).data).toBeNull()

  await callAs(memberId, 'POST /offline/courses/9822/cancel')
  expect(await say(poetId, 'POST /offline/courses/9822/register')).toBe('success')
})

test.each([
  [24, 'success'],
  [23.9, '距开课不足24小时，无法在线取消'],
])('cancelling %d hours before the start: %s', async (hours, message) => {
  vi.setSystemTime(Date.parse(findCourse('9829')!.startTime) - hours * 3_600_000)
  expect(await say(readerId, 'POST /offline/courses/9829/cancel')).toBe(message)
})

test.each([
  [undefined, 'POST /offline/courses/9828/register', '请先登录'],
  [memberId, 'POST /offline/courses/9831/register', '报名已经截止'],
  [memberId, 'GET /offline/courses/9833', '课程不存在'],
  [academyId, 'POST /offline/courses/9833/register', '课程尚未发布'],
  [readerId, 'POST /offline/courses/9831/cancel', '已核销到店，不能在线取消'],
  [readerId, 'POST /offline/courses/9829/reviews', '到店签到后才能评价'],
  [readerId, 'POST /offline/events/9845/register', '你已报名这场活动'],
  [readerId, 'POST /offline/events/9846/register', '收费活动请直接联系驿站报名'],
  [readerId, 'GET /offline/products/9868', '商品已下架或售罄'],
])('%s: %s is refused with %s', async (userId, call, message) => {
  expect(await say(userId, call)).toBe(message)
})

test('only its owner sees a station’s courses that were not approved', async () => {
  const listFor = async (userId: string) =>
    (await callAs(userId, 'GET /offline/courses?stationId=9808')).data.map(({ id }: { id: string }) => id)
  expect(await listFor(academyId)).toContain('9833')
  expect(await listFor(readerId)).not.toContain('9833')
})

test('a review counts once for the station, however often it is sent', async () => {
  const count = async () => (await callAs(undefined, 'GET /offline/stations/9808/home')).data.rating.count
  const before = await count()
  const review = (rating: number) => say(readerId, 'POST /offline/courses/9831/reviews', { rating })
  expect([await review(4), await review(4), await review(1)]).toEqual([
    'success',
    'success',
    '你已评价过这门课程',
  ])
  expect(await count()).toBe(before + 1)
})

test('a booking needs a day on which the station is open, and reaches the owner once', async () => {
  const book = (stationId: string, teacherId: string, bookingDate: string) =>
    say(readerId, `POST /offline/stations/${stationId}/teacher-bookings`, { teacherId, bookingDate })
  expect(await book('9801', '9884', '2026-03-09')).toBe('驿站当天闭馆，请另选一天')
  expect(await book('9808', '9881', '2026-03-04')).toBe('到店日期不能早于今天')
  expect(await book('9808', '9881', '2026-04-31')).toBe('请选择到店日期')
  expect(await book('9808', '9884', '2026-03-06')).toBe('这位讲师已不在该驿站')

  await book('9808', '9881', '2026-03-05')
  expect(await book('9808', '9881', '2026-03-05')).toBe('success')
  expect(listNotifications(academyId).filter(({ title }) => title === '新的到店预约')).toHaveLength(1)
})

test.each(['2026-03-02T00:00:00', '2026-03-08T23:59:59', '2026-12-31T23:59:59', '2028-02-29T07:59:59'])(
  'a server that starts at %s in Beijing has a course and an event today, and seats to take and give back',
  async (moment) => {
    vi.setSystemTime(`${moment}+08:00`)
    resetRecords()
    for (const gatherings of [listCourses(), listEvents()])
      expect(gatherings.map(({ startTime }) => toBeijingDate(startTime))).toContain(moment.slice(0, 10))
    for (const call of ['courses/9828/register', 'courses/9829/cancel', 'events/9841/register'])
      expect(await say(readerId, `POST /offline/${call}`)).toBe('success')
  },
)
