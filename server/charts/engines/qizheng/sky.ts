import { Body, Ecliptic, Equator, GeoVector, Horizon, Observer, SearchRiseSet } from 'astronomy-engine'
import { toBeijingClock, toBeijingInstant } from '@/charts/calendar/solarTerms'
import { modulo } from '@/charts/calendar/stemsBranches'
import type { CalendarDate } from '@/charts/calendar/wallClock'
import { twoDigits } from '@/core/format'

// Where the eleven bodies stand: longitudes in degrees on the ecliptic, from the equinox of the day.

const day = 86_400_000
const j2000 = Date.UTC(2000, 0, 1, 12)

const seen: Record<string, Body> = {
  太阳: Body.Sun,
  太阴: Body.Moon,
  木星: Body.Jupiter,
  火星: Body.Mars,
  土星: Body.Saturn,
  金星: Body.Venus,
  水星: Body.Mercury,
}

/**
 * 计都 is the north node of the Moon's road, 罗睺 the south, 月孛 its apogee, all in their mean motion. 紫气 is no
 * thing in the sky: 历象考成后编 sends it round in 28 years, from 137°50′ at the winter solstice of 1743.
 */
const reckoned: Record<string, (centuries: number) => number> = {
  紫气: (centuries) => 137.83 + (360 / (28 * 365.2422)) * (36_525 * centuries + 93_512),
  月孛: (centuries) => 263.3532 + 4069.0137 * centuries - 0.0103 * centuries ** 2,
  罗睺: (centuries) => 305.0445 - 1934.1363 * centuries + 0.0021 * centuries ** 2,
  计都: (centuries) => 125.0445 - 1934.1363 * centuries + 0.0021 * centuries ** 2,
}

export const bodyNames = [...Object.keys(seen), ...Object.keys(reckoned)]

export const isSeen = (name: string) => name in seen

export function findLongitude(name: string, instant: number): number {
  if (isSeen(name)) return Ecliptic(GeoVector(seen[name], new Date(instant), true)).elon
  return modulo(reckoned[name]((instant - j2000) / (36_525 * day)), 360)
}

/** Of each planet: below how many degrees a day it stands still, and how near the Sun it is lost in its light. */
const thresholds: Record<string, [stillness: number, glare: number]> = {
  木星: [0.02, 13],
  火星: [0.05, 19],
  土星: [0.015, 18],
  金星: [0.08, 10.5],
  水星: [0.12, 16.5],
}

export function describeMotion(name: string, instant: number): string {
  if (!isSeen(name)) return '平行'
  if (!(name in thresholds)) return '顺'
  const [stillness, glare] = thresholds[name]
  const speed = turn(findLongitude(name, instant - day / 2), findLongitude(name, instant + day / 2))
  if (Math.abs(speed) < stillness) return '留'
  if (speed < 0) return '逆'
  return Math.abs(turn(findLongitude(name, instant), findLongitude('太阳', instant))) < glare ? '伏' : '顺'
}

/** The way from one longitude to another, -180 to 180. */
export const turn = (from: number, to: number) => modulo(to - from + 180, 360) - 180

/** 距星, the star that opens each mansion, by its longitude at J2000. */
const openingStars: [name: string, longitude: number][] = [
  ['角', 203.841],
  ['亢', 214.494],
  ['氐', 225.083],
  ['房', 242.94],
  ['心', 247.8],
  ['尾', 256.156],
  ['箕', 271.261],
  ['斗', 280.181],
  ['牛', 304.047],
  ['女', 311.723],
  ['虚', 323.395],
  ['危', 333.352],
  ['室', 353.486],
  ['壁', 9.156],
  ['奎', 20.58],
  ['娄', 33.97],
  ['胃', 46.935],
  ['昴', 59.412],
  ['毕', 68.465],
  ['觜', 83.707],
  ['参', 84.681],
  ['井', 95.302],
  ['鬼', 125.728],
  ['柳', 130.304],
  ['星', 147.279],
  ['张', 155.691],
  ['翼', 173.689],
  ['轸', 190.726],
]

/** The equinox moves against the stars by one degree in 72 years. */
export const findMansions = (instant: number) =>
  openingStars.map(([name, longitude], i) => ({
    start: modulo(longitude + ((instant - j2000) / (365.25 * day)) * (50.29 / 3600), 360),
    name,
    wuxing: '木金土日月火水'[i % 7],
  }))

/** "05:31" for the rising and setting on this day in Beijing time; "—" when there is none. */
export function findRisings(date: CalendarDate, longitude: number, latitude: number) {
  const observer = new Observer(latitude, longitude, 0)
  const midnight = toBeijingInstant(date.year, date.month, date.day, 0, 0)
  const find = (name: string, direction: 1 | -1) => {
    const time = SearchRiseSet(seen[name], observer, direction, new Date(midnight), 1)
    if (!time) return '—'
    const { hour, minute } = toBeijingClock(time.date.getTime() + 30_000)
    return [hour, minute].map(twoDigits).join(':')
  }
  return {
    sunrise: find('太阳', 1),
    sunset: find('太阳', -1),
    moonrise: find('太阴', 1),
    moonset: find('太阴', -1),
  }
}

export function isDaylight(instant: number, longitude: number, latitude: number): boolean {
  const [date, observer] = [new Date(instant), new Observer(latitude, longitude, 0)]
  const { ra, dec } = Equator(Body.Sun, date, observer, true, true)
  return Horizon(date, observer, ra, dec).altitude > -0.83 // the upper rim, lifted by the air
}
