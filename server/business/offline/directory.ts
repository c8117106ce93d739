import { success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { Hono } from 'hono'
import { listOpenStations, stationCourses, stationEvents, stationProducts } from './stations'

export const routes = new Hono()

routes.get('/offline/stations/cities', (c) =>
  c.json(success({ cities: [...new Set(listOpenStations().map(({ city }) => city))] })),
)

routes.get('/offline/stations/discover', (c) => {
  const { items, total } = cutPage(c, listOpenStations(c.req.query('city')))
  const stations = items.map(({ id, name, status, city, address, cover }) => ({
    id,
    name,
    status,
    city,
    address,
    cover,
  }))
  return c.json(success({ stations, total }))
})

routes.get('/offline/same-city/resources', (c) => {
  const stations = listOpenStations(c.req.query('city') ?? '')
  const inCity = <Thing extends { stationId: string }>(things: Thing[]) =>
    things.flatMap((thing) => {
      const station = stations.find(({ id }) => id === thing.stationId)
      return station ? { ...thing, station: { name: station.name } } : []
    })
  const isOpenToAll = ({ price, startTime }: { price: number; startTime: string }) =>
    price === 0 && Date.parse(startTime) > Date.now()
  return c.json(
    success({
      courses: inCity(stationCourses.records.filter(isOpenToAll)),
      events: inCity(stationEvents.records.filter(isOpenToAll)),
      products: inCity(stationProducts.records),
    }),
  )
})
