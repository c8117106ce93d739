import { currentUser } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { Hono } from 'hono'
import { describeCourse, isCoursePublic, listCourses } from './courses'
import { describeEvent, listEvents } from './events'
import { type Gathering, hasBegun } from './gathering'
import { isOnSale, listProducts } from './products'
import { describeStation, describeVenue, listOpenStations, needStation, runsStation } from './stations'
import { describeTeacher, listTeachers } from './teachers'

export const routes = new Hono()

routes.get('/offline/stations/cities', (c) =>
  c.json(success({ cities: [...new Set(listOpenStations().map(({ city }) => city))] })),
)

routes.get('/offline/stations/discover', (c) => {
  const { city, type, keyword = '' } = c.req.query()
  const found = listOpenStations(city || undefined).filter(
    (station) =>
      (!type || station.type === type) &&
      [station.name, station.city, station.address, ...station.tags].some((text) =>
        text.includes(keyword.trim()),
      ),
  )
  const { items, total } = cutPage(c, found)
  const stations = items.map((station) => ({
    ...describeStation(station),
    _count: { courses: listCourses(station.id).filter(isCoursePublic).length },
  }))
  return c.json(success({ stations, total }))
})

routes.get('/offline/stations/:id/teachers', (c) => {
  const { id, featuredTeacherIds } = needStation(c.req.param('id'), currentUser(c)?.id)
  const rank = (teacher: { id: string }) => (featuredTeacherIds.includes(teacher.id) ? 0 : 1)
  const teachers = listTeachers(id).sort((one, other) => rank(one) - rank(other))
  return c.json(success({ teachers: teachers.map(describeTeacher) }))
})

routes.get('/offline/courses', (c) => {
  const stationId = c.req.query('stationId')
  const isOwner = !!stationId && runsStation(currentUser(c)?.id, stationId)
  const courses = listCourses(stationId).filter((course) => isOwner || isCoursePublic(course))
  return c.json(success(cutPage(c, courses).items.map(describeCourse)))
})

routes.get('/offline/same-city/resources', (c) => {
  const stationIds = listOpenStations(c.req.query('city') ?? '').map(({ id }) => id)
  const isOpenToAll = (gathering: Gathering & { status: string }) =>
    stationIds.includes(gathering.stationId) &&
    gathering.status === 'PUBLISHED' &&
    gathering.price === 0 &&
    !hasBegun(gathering)
  return c.json(
    success({
      courses: listCourses().filter(isCoursePublic).filter(isOpenToAll).map(describeCourse),
      events: listEvents().filter(isOpenToAll).map(describeEvent),
      products: stationIds
        .flatMap(listProducts)
        .filter(isOnSale)
        .map((product) => ({ ...product, station: describeVenue(product.stationId) })),
    }),
  )
})
