import { grantRole, needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { toBeijingDate, toBeijingTime } from '@server/base/beijingTime'
import { waitForReview } from '@server/base/later'
import { readBody, readText, readWhole } from '@server/base/readBody'
import { daysAgo } from '@server/base/records'
import { bookings } from '@server/business/offline/bookings'
import {
  describeCourse,
  findCourse,
  listCourses,
  stationCourses,
  type VenueCourse,
} from '@server/business/offline/courses'
import { listEvents } from '@server/business/offline/events'
import { type Gathering, hasBegun, hasEnded } from '@server/business/offline/gathering'
import { countSeats } from '@server/business/offline/registrations'
import { describeTeacher, findTeacher } from '@server/business/offline/teachers'
import { needOwnVenue } from '@server/business/offline/venues'
import { landscape } from '@server/catalogue/landscape'
import { circles } from '@server/circles/browse/circles'
import { addMember } from '@server/circles/browse/memberships'
import { Hono } from 'hono'
import { nameNewRecord, needMyVenue, needOwn } from './access'
import { readGathering } from './readGathering'

export const routes = new Hono()

/** An introduction or a teacher that is not sent stays as it was; an empty one is removed. */
function readPlan(body: Record<string, unknown>, stationId: string, former?: VenueCourse) {
  const { intro = former?.intro, teacherId = former?.teacherId } = body
  const maxStudents = readWhole(body.maxStudents, 1, 999)
  if (!maxStudents) throw new Refusal('名额需为 1 到 999 的整数')
  const teacher = findTeacher(readText(teacherId))
  if (teacherId && teacher?.stationId !== stationId) throw new Refusal('这位讲师不在本驿站')
  return { ...readGathering({ ...body, intro }, '课程'), teacherId: teacher?.id, maxStudents }
}

function handIn(course: VenueCourse, userId: string) {
  Object.assign(course, { auditStatus: 'PENDING', auditReason: undefined })
  waitForReview({
    id: `station-course-${course.id}`,
    targetType: 'VENUE_COURSES',
    targetId: course.stationId,
    title: `线下课「${course.title}」`,
    userId,
    approve: () => (course.auditStatus = 'APPROVED'),
    refuse: (auditReason) => Object.assign(course, { auditStatus: 'REJECTED', auditReason }),
  })
  return describeCourse(course)
}

function revise(course: VenueCourse, body: Record<string, unknown>, userId: string) {
  if (countSeats(course.id)) throw new Refusal('已有学员报名，为保护学员权益不可编辑')
  if (hasBegun(course)) throw new Refusal('课程已开课或已结束，不可编辑')
  return handIn(Object.assign(course, readPlan(body, course.stationId, course)), userId)
}

routes.post('/offline/courses', async (c) => {
  const body = await readBody(c)
  const { id: stationId, ownerId, status } = needOwnVenue(c, readText(body.stationId))
  if (status !== 'ACTIVE') throw new Refusal('驿站营业后才能排课')
  const id = nameNewRecord(stationId, body)
  const known = findCourse(id)
  if (known) return c.json(success(revise(known, { intro: '', teacherId: '', ...body }, ownerId)))
  const course: VenueCourse = {
    id,
    stationId,
    status: 'PUBLISHED',
    auditStatus: 'PENDING',
    ...readPlan(body, stationId),
  }
  stationCourses.records.push(course)
  return c.json(success(handIn(course, ownerId)))
})

routes.put('/offline/courses/:id', async (c) => {
  const course = needOwn(c, stationCourses.records, c.req.param('id'), '课程')
  return c.json(success(revise(course, await readBody(c), needUser(c).id)))
})

routes.post('/offline/dashboard/courses/:id/study-circle', (c) => {
  const [user, course] = [needUser(c), needOwn(c, stationCourses.records, c.req.param('id'), '课程')]
  if (!course.circleId) {
    course.circleId = crypto.randomUUID()
    circles.records.push({
      id: course.circleId,
      type: 'FREE',
      name: `${course.title.split('：')[0].slice(0, 16)}同学圈`,
      intro: `线下课「${course.title}」的同学在这里交日课、问问题，约下一次见面。`,
      cover: landscape(`classmates${course.id}`),
      tags: ['线下课'],
      price: 0,
      needApproval: false,
      announcement: '',
      rules: [],
      requireRuleAck: false,
      createdAt: daysAgo(0),
    })
    addMember(course.circleId, user.id, { role: 'OWNER' })
    grantRole(user, 'CIRCLE_OWNER', course.circleId)
  }
  return c.json(success({ circleId: course.circleId }))
})

const toEntry = (kind: string, { id, title, startTime, endTime }: Gathering, status: string) => ({
  date: toBeijingDate(startTime),
  entry: { kind, id, title, status, startTime: toBeijingTime(startTime), endTime: toBeijingTime(endTime) },
})

function standingOf(course: VenueCourse): string {
  if (course.status !== 'PUBLISHED') return course.status
  return course.auditStatus === 'APPROVED' && hasEnded(course) ? 'FINISHED' : course.auditStatus
}

routes.get('/offline/dashboard/calendar', (c) => {
  const venue = needMyVenue(c)
  const month = c.req.query('month') ?? toBeijingDate().slice(0, 7)
  const dated = [
    ...listCourses(venue.id).map((course) => toEntry('course', course, standingOf(course))),
    ...listEvents(venue.id).map((event) => toEntry('event', event, event.status)),
    ...bookings.records
      .filter(({ stationId }) => stationId === venue.id)
      .map(({ id, teacherId, status, bookingDate }) => ({
        date: bookingDate,
        entry: {
          kind: 'booking',
          id,
          status,
          title: `到店请教${describeTeacher(findTeacher(teacherId)!).name}`,
        },
      })),
  ]
  const days: Record<string, object[]> = {}
  for (const { date, entry } of dated)
    if (date.startsWith(`${month}-`)) days[date] = [...(days[date] ?? []), entry]
  return c.json(success({ days }))
})
