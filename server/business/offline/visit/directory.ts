import { currentUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import {
  describeCourse,
  isCoursePublic,
  listCourses,
  type StationCourse,
} from '@server/business/offline/courses'
import { describeEvent, listEvents } from '@server/business/offline/events'
import { type Gathering, hasBegun, hasEnded } from '@server/business/offline/gathering'
import {
  isOnSale,
  listProducts,
  type StationProduct,
  stationProducts,
} from '@server/business/offline/products'
import {
  describeStation,
  describeVenue,
  isStationOpen,
  listOpenStations,
  needStation,
} from '@server/business/offline/stations'
import { describeTeacher, listTeachers } from '@server/business/offline/teachers'
import { Hono } from 'hono'
import { rateStation } from './reviews'

export const routes = new Hono()

const isComing = (course: StationCourse) =>
  isCoursePublic(course) && course.status !== 'CANCELLED' && !hasEnded(course)

const isInStock = (product: StationProduct) => isOnSale(product) && product.stock > 0

const describeProduct = (product: StationProduct) => ({
  ...product,
  station: describeVenue(product.stationId),
})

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
    _count: { courses: listCourses(station.id).filter(isComing).length },
  }))
  return c.json(success({ stations, total }))
})

routes.get('/offline/stations/:id', (c) => {
  const station = needStation(c.req.param('id'), currentUser(c)?.id)
  const coming = listCourses(station.id).filter(isComing)
  const products = listProducts(station.id).filter(isInStock)
  return c.json(success({ ...describeStation(station), courses: coming.map(describeCourse), products }))
})

routes.get('/offline/stations/:id/home', (c) => {
  const station = needStation(c.req.param('id'), currentUser(c)?.id)
  return c.json(success({ station: describeStation(station), rating: rateStation(station.id) }))
})

routes.get('/offline/products/:id', (c) => {
  const product = stationProducts.records.find(({ id }) => id === c.req.param('id'))
  if (!product || !isInStock(product) || !isStationOpen(product.stationId))
    throw new Refusal('商品已下架或售罄', 404, 404)
  return c.json(success(describeProduct(product)))
})

routes.get('/offline/stations/:id/teachers', (c) => {
  const { id, featuredTeacherIds } = needStation(c.req.param('id'), currentUser(c)?.id)
  const rank = (teacher: { id: string }) => (featuredTeacherIds.includes(teacher.id) ? 0 : 1)
  const teachers = listTeachers(id).sort((one, other) => rank(one) - rank(other))
  return c.json(success({ teachers: teachers.map(describeTeacher) }))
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
      products: stationIds.flatMap(listProducts).filter(isInStock).map(describeProduct),
    }),
  )
})
