import { needUser } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { toBeijingDate } from '@server/base/beijingTime'
import { readBody, readOptional, readTexts } from '@server/base/readBody'
import { describeCourse, isCoursePublic, listCourses } from '@server/business/offline/courses'
import { hasBegun } from '@server/business/offline/gathering'
import { isOnSale, listProducts } from '@server/business/offline/products'
import { countSeats } from '@server/business/offline/registrations'
import { findTeacher, listTeachers } from '@server/business/offline/teachers'
import { describeVenue } from '@server/business/offline/venues'
import { addAdvisor, type Insight } from '@server/content/desk/advisor'
import { Hono } from 'hono'
import { findVenueOf, needMyVenue, needPhotos } from './access'
import { listBookings } from './teaching'

export const routes = new Hono()

const lowStock = 5

routes.get('/offline/stations/my', (c) => {
  const venue = findVenueOf(needUser(c).id)
  return c.json(success(venue && describeVenue(venue)))
})

routes.put('/offline/stations/my/brand', async (c) => {
  const [venue, body] = [needMyVenue(c), await readBody(c)]
  Object.assign(venue, {
    brandStory: readOptional(body.brandStory, '驿站介绍', 3000),
    photos: needPhotos(body.photos),
    featuredTeacherIds: readTexts(body.featuredTeacherIds).filter(
      (id) => findTeacher(id)?.stationId === venue.id,
    ),
  })
  return c.json(success(describeVenue(venue)))
})

routes.get('/offline/dashboard/stock-alerts', (c) => {
  const alerts = listProducts(needMyVenue(c).id).filter((one) => isOnSale(one) && one.stock <= lowStock)
  return c.json(success({ alerts }))
})

routes.get('/offline/dashboard/pending-bookings', (c) =>
  c.json(success({ bookings: listBookings(needMyVenue(c).id).filter(({ status }) => status === 'PENDING') })),
)

/** Today's stay until midnight, as their tickets do. */
routes.get('/offline/dashboard/upcoming-courses', (c) => {
  const courses = listCourses(needMyVenue(c).id).filter(
    (course) =>
      isCoursePublic(course) &&
      course.status === 'PUBLISHED' &&
      toBeijingDate(course.startTime) >= toBeijingDate(),
  )
  return c.json(success({ courses: courses.map(describeCourse) }))
})

routes.get('/offline/dashboard/course-ranking', (c) => {
  const ranking = listCourses(needMyVenue(c).id)
    .filter(isCoursePublic)
    .map(({ id, title }) => ({ id, title, registrations: countSeats(id) }))
    .sort((one, other) => other.registrations - one.registrations)
  return c.json(success({ ranking }))
})

routes.get('/offline/dashboard/onboarding', (c) => {
  const { id, brandStory, photos } = needMyVenue(c)
  const steps = [
    { key: 'brand', title: '写好介绍，上传环境图', done: Boolean(brandStory && photos.length) },
    { key: 'teachers', title: '选用一位讲师', done: listTeachers(id).length > 0 },
    { key: 'courses', title: '上架第一节课', done: listCourses(id).some(isCoursePublic) },
    { key: 'products', title: '上架第一件商品', done: listProducts(id).some(isOnSale) },
  ]
  return c.json(success({ steps, completed: steps.every(({ done }) => done) }))
})

addAdvisor('STATION_OFFLINE_OWNER', (userId) => {
  const venue = findVenueOf(userId)
  if (!venue) return []
  const ahead = listCourses(venue.id).filter((course) => !hasBegun(course))
  const actions = (label: string, target: string): Insight['actions'] => [{ label, type: 'NAVIGATE', target }]

  return ahead.flatMap((course): Insight | [] => {
    const { id, title, maxStudents, auditReason } = course
    if (course.auditStatus === 'REJECTED')
      return {
        id: `station-course-refused-${id}`,
        severity: 'WARN',
        content: `「${title}」未通过审核：${auditReason}。改好后可以重新提交。`,
        actions: actions('去修改', `/offline/manage/courses?stationId=${venue.id}&tab=list`),
      }
    const taken = countSeats(id)
    if (!isCoursePublic(course) || !taken || taken * 4 > maxStudents) return []
    return {
      id: `station-course-thin-${id}`,
      severity: 'INFO',
      content: `「${title}」的 ${maxStudents} 个名额只报了 ${taken} 人，不妨在同学圈里说一声。`,
      actions: actions('查看课程', `/offline/courses/${id}`),
    }
  })
})
