import { beijingHour, toBeijingDate } from '@server/base/beijingTime'
import { landscape } from '@server/catalogue/landscape'
import { isRestDay } from '@/business/offline/vocabulary'
import type { Gathering } from '../gathering'
import { firstVenues } from './venues'

const hourMs = 3_600_000

export type Planned = Pick<Gathering, 'id' | 'stationId' | 'title' | 'intro' | 'location'> & {
  /** Days from today, the hour in Beijing, and how many hours it takes. */
  when: [inDays: number, hour: number, hours: number]
  price?: number
}

/** Whatever the day the server starts on. What would fall on the station's day of rest is held the day after. */
export function schedule({ id, stationId, title, intro, location, when, price = 0 }: Planned): Gathering {
  const [inDays, hour, hours] = when
  const planned = beijingHour(inDays, hour)
  const { businessHours = [] } = firstVenues.find((venue) => venue.id === stationId)!
  const start = isRestDay(businessHours, toBeijingDate(planned)) ? planned + 24 * hourMs : planned
  return {
    id,
    stationId,
    title,
    intro,
    location,
    price,
    cover: landscape(`gathering${id}`),
    startTime: new Date(start).toISOString(),
    endTime: new Date(start + hours * hourMs).toISOString(),
  }
}
