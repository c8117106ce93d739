import { listNotifications } from '@server/base/notify'
import { academyId, readerId } from '@server/base/people'
import { bookings } from '@server/business/offline/bookings'
import { findCourse, listCourses } from '@server/business/offline/courses'
import { listProducts } from '@server/business/offline/products'
import { issueTicket } from '@server/business/offline/registrations'
import { venues } from '@server/business/offline/venues'
import { callAs } from '@server/testing/callAs'
import { decideAll } from '@server/testing/decideAll'
import { expect, onTestFinished, test, vi } from 'vitest'

const day = 86_400_000
const asOwner = (call: string, body?: object) => callAs(academyId, call, body)
const scan = (qrCode: string) => asOwner('POST /offline/courses/sign-in?stationId=9808', { qrCode })

function setClock(time: number) {
  vi.setSystemTime(time)
  onTestFinished(() => void vi.useRealTimers())
}

const startOf = (courseId: string) => Date.parse(findCourse(courseId)!.startTime)

test.each([
  ['another station’s', '9821', 0, 'REGISTERED', '其他驿站'],
  ['a cancelled', '9828', 0, 'CANCELLED', '已取消'],
  ['tomorrow’s', '9828', -1, 'REGISTERED', '当天才能核销'],
  ['yesterday’s', '9828', 1, 'REGISTERED', '已过期'],
] as const)('the desk refuses %s ticket', async (_, courseId, days, status, reason) => {
  const ticket = Object.assign(issueTicket(courseId, readerId), { status })
  setClock(startOf(courseId) + days * day)
  expect((await scan(ticket.qrCode)).message).toContain(reason)
  expect(ticket.status).toBe(status)
})

test.each([null, '', [], '七八件'])('a stock of %j is refused, not taken for 0', async (stock) => {
  const [{ id, stock: left }] = listProducts('9808')
  expect((await asOwner(`PUT /offline/products/${id}`, { stock })).message).toContain('库存需为')
  expect(listProducts('9808')[0].stock).toBe(left)
})

test('a ticket is taken once, and guessing codes stops the typing but not the camera', async () => {
  const ticket = issueTicket('9828', readerId)
  setClock(startOf('9828'))
  const type = (code: string) => asOwner('POST /offline/courses/verify-code', { courseId: '9828', code })
  for (let tries = 0; tries < 5; tries++) expect((await type('000000')).message).toContain('核销码无效')
  expect((await type(ticket.verifyCode)).message).toContain('次数过多')
  expect((await scan(ticket.qrCode)).data).toMatchObject({ userId: readerId, status: 'SIGNED_IN' })
  setClock(startOf('9828') + 6 * 60_000)
  expect((await type(ticket.verifyCode)).message).toBe('该学员本场已于 14:00 到店')
  expect(JSON.stringify(await asOwner('GET /offline/courses/9828/registrations'))).not.toMatch(
    /verifyCode|modeng-course/,
  )
})

test.each([
  'GET /offline/courses/9827/registrations',
  'POST /offline/courses/sign-in?stationId=9808',
  'PUT /offline/courses/9833',
  'POST /offline/dashboard/courses/9828/study-circle',
  'DELETE /offline/products/9864',
  'PUT /offline/teacher-bookings/9951/confirm',
  'POST /offline/stations/9808/teachers/from-signed',
  'GET /offline/stations/9808/orders',
  'PUT /offline/stations/my/brand',
  'GET /offline/dashboard/events',
  'PUT /offline/dashboard/events/9845/status',
  'PUT /offline/dashboard/events/9845/photos',
  'POST /offline/dashboard/events/sign-in',
  'GET /offline/dashboard/onboarding',
])('%s is for the owner alone', async (call) => {
  expect((await callAs(readerId, call)).code).toBe(403)
})

test('a course that is sent twice is one, and an edit that empties it waits for review again', async () => {
  const plan = {
    title: '《中庸》首章',
    intro: '天命之谓性',
    teacherId: '9881',
    price: 0,
    maxStudents: 8,
    startTime: '2099-03-08T09:00:00',
    endTime: '2099-03-08T11:00:00',
    location: '明伦堂',
  }
  const create = () => asOwner('POST /offline/courses', { ...plan, stationId: '9808', requestId: 'one-form' })
  await create()
  const { data } = await create()
  expect(listCourses('9808').filter(({ title }) => title === plan.title)).toHaveLength(1)
  expect(data).toMatchObject({ auditStatus: 'PENDING', startTime: '2099-03-08T09:00:00+08:00' })
  decideAll()
  await asOwner(`PUT /offline/courses/${data.id}`, { ...plan, intro: '', teacherId: '' })
  expect(findCourse(data.id)).toMatchObject({ auditStatus: 'PENDING', intro: '', teacherId: undefined })
  expect((await asOwner('PUT /offline/courses/9828', plan)).message).toContain('已有学员报名')
})

test('a learner hears the answer to a booking once, and it cannot be turned round', async () => {
  const { id, userId } = bookings.records[0]
  for (const _ of [1, 2]) await asOwner(`PUT /offline/teacher-bookings/${id}/confirm`)
  expect((await asOwner(`PUT /offline/teacher-bookings/${id}/cancel`)).message).toContain('已处理')
  expect(listNotifications(userId).filter(({ title }) => title.startsWith('到店预约'))).toHaveLength(1)
})

test('an event is hidden until it is published, and its voucher is taken once, on its day', async () => {
  const plan = {
    title: '晒书',
    location: '前廊',
    startTime: '2099-07-07T09:00:00',
    endTime: '2099-07-07T11:00:00',
  }
  const { id } = (await asOwner('POST /offline/dashboard/events', plan)).data
  const join = () => callAs(readerId, `POST /offline/events/${id}/register`)
  expect((await join()).code).toBe(404)
  await asOwner(`PUT /offline/dashboard/events/${id}`, { maxAttendees: 12 })
  await asOwner(`PUT /offline/dashboard/events/${id}/status`, { action: 'publish' })
  await join()
  const { data } = await callAs(readerId, `GET /offline/events/${id}`)
  expect(data).toMatchObject({ maxAttendees: 12, startTime: '2099-07-07T09:00:00+08:00' })

  const admit = async () =>
    (await asOwner('POST /offline/dashboard/events/sign-in', { qrCode: data.myRegistration.qrCode })).message
  expect(await admit()).toContain('当天才能核销')
  setClock(Date.parse(data.startTime))
  expect([await admit(), await admit()]).toEqual(['success', '该凭证已核销，不可重复'])
})

test('those who hold a seat hear once that their event is called off', async () => {
  for (const _ of [1, 2]) await asOwner('PUT /offline/dashboard/events/9845/status', { action: 'cancel' })
  expect(listNotifications(readerId).filter(({ title }) => title === '活动已取消')).toHaveLength(1)
})

test('a lowered stock counts as sold, a refilled one does not', async () => {
  for (const stock of [40, 90]) await asOwner('PUT /offline/products/9866', { stock })
  const { data } = await asOwner('GET /offline/dashboard/product-ranking')
  expect(data.ranking[0]).toMatchObject({ id: '9866', sold: 6 })
})

test('an application for a station that is sent again amends the first, and is approved once', async () => {
  const wish = { city: '杭州', address: '孤山路 8 号', phone: '13800000001' }
  for (const name of ['孤山小驿', '孤山驿'])
    await callAs(readerId, 'POST /offline/stations', { ...wish, name })
  decideAll()
  const own = venues.records.filter(({ ownerId }) => ownerId === readerId)
  expect(own).toMatchObject([{ name: '孤山驿', status: 'ACTIVE' }])
})
