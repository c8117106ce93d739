import { describePerson } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { beijingHour, toBeijingTime } from '@server/base/beijingTime'
import { cutPage } from '@server/base/cutPage'
import { keep } from '@server/base/records'
import { Hono } from 'hono'
import type { EventStatus } from '@/business/institute/records'
import { instituteName } from './members'
import { programme, type Series } from './programme'

const hour = 3_600_000
const duration = 2 * hour

function layOut(series: Series, place: number) {
  const { name, type, lecturerId, location, places, held, coming, about } = series
  const next = beijingHour(series.next, series.hour)
  return [...held.map((topic) => [topic, '']), ...coming].map(([topic, outline], index) => ({
    id: String(28_100 + place * 100 + index),
    title: `${name} · ${topic}`,
    type,
    lecturerId,
    location,
    maxAttendees: places,
    description: [outline, about].filter(Boolean).join('\n'),
    scheduleAt: toBeijingTime(next + (index - held.length) * series.pace * 24 * hour),
  }))
}

/** The earliest first. */
export const events = keep(() =>
  programme.flatMap(layOut).sort((one, other) => one.scheduleAt.localeCompare(other.scheduleAt)),
)

type Event = (typeof events.records)[number]

function statusOf({ scheduleAt }: Event): EventStatus {
  const passed = Date.now() - Date.parse(scheduleAt)
  if (passed < 0) return 'SCHEDULED'
  return passed < duration ? 'ONGOING' : 'COMPLETED'
}

export const listHeldEvents = () => events.records.filter((event) => statusOf(event) === 'COMPLETED')

const describeEvent = (event: Event) => ({
  ...event,
  status: statusOf(event),
  lecturer: describePerson(event.lecturerId),
})

export const routes = new Hono()

routes.get('/institute/events', (c) => {
  const { type, upcoming } = c.req.query()
  const found = events.records
    .map(describeEvent)
    .filter((event) => (!type || event.type === type) && (!upcoming || event.status !== 'COMPLETED'))
  // What a page leaves out should be long past.
  const { items, total } = cutPage(c, upcoming ? found : found.reverse())
  return c.json(success({ events: items, total }))
})

routes.get('/institute/events/:id', (c) => {
  const event = events.records.find(({ id }) => id === c.req.param('id'))
  if (!event) throw new Refusal('活动不存在或已下架', 404, 404)
  return c.json(success({ ...describeEvent(event), institute: { name: instituteName } }))
})
