import { twoDigits } from '@/core/format'
import { earthLongitude } from './earthLongitude'
import { modulo } from './stemsBranches'
import { fromTicks, toTicks, toWallClock, type WallClock } from './wallClock'

/** In the order of the civil year: term i begins when the Sun reaches (285 + 15 i) mod 360 degrees. */
export const solarTermNames = [
  ...['小寒', '大寒', '立春', '雨水', '惊蛰', '春分', '清明', '谷雨', '立夏', '小满', '芒种', '夏至'],
  ...['小暑', '大暑', '立秋', '处暑', '白露', '秋分', '寒露', '霜降', '立冬', '小雪', '大雪', '冬至'],
]

export interface SolarTermInstant {
  name: string
  /** Milliseconds since 1970-01-01T00:00Z. */
  date: number
}

const day = 86_400_000
const beijingOffset = 8 * 3_600_000

/** The instant at which a clock in Beijing shows these fields, without daylight saving. */
export const toBeijingInstant = (year: number, month: number, day: number, hour: number, minute: number) =>
  toTicks({ year, month, day, hour, minute }) - beijingOffset

/** What a clock in Beijing shows at this instant, without daylight saving. */
export const toBeijingClock = (instant: number): WallClock => fromTicks(instant + beijingOffset)

export const toJulianDate = (instant: number) => instant / day + 2_440_587.5

/**
 * Seconds by which even time is ahead of the turning Earth, every 25 years from 1900. Nobody knows the coming ones: these
 * are what the library of the lunar calendar expects, so that all pages tell the same minute.
 */
const clockLead = [-3, 24, 29, 45, 64, 69, 70, 121, 178, 235]

function getClockLead(julianDate: number): number {
  const steps = Math.min(Math.max((julianDate - 2_415_020.5) / 9131.25, 0), clockLead.length - 1.001)
  const index = Math.floor(steps)
  return clockLead[index] + (steps - index) * (clockLead[index + 1] - clockLead[index])
}

/** The Sun's apparent longitude in degrees at a Julian date (UT): within 1″ from 1900 until now. */
export function computeSunLongitude(julianDate: number): number {
  const millennia = (julianDate + getClockLead(julianDate) / 86_400 - 2_451_545) / 365_250
  let earth = 0
  let scale = 1e-8
  for (const series of earthLongitude) {
    for (const [amplitude, phase, frequency] of series)
      earth += scale * amplitude * Math.cos(phase + frequency * millennia)
    scale *= millennia
  }

  const node = ((125.04452 - 1934.136261 * 10 * millennia) * Math.PI) / 180
  const moon = ((218.3165 + 481267.8813 * 10 * millennia) * Math.PI) / 180
  const frame = -0.09 // from the theory's own axes to those of the star catalogues
  const nutation =
    -17.2 * Math.sin(node) -
    1.32 * Math.sin(2 * earth) -
    0.23 * Math.sin(2 * moon) +
    0.21 * Math.sin(2 * node)
  const aberration = -20.5 * (1 + 0.0167 * Math.cos(earth - 1.8)) // most where the Earth is next to the Sun
  return modulo((earth * 180) / Math.PI + 180 + (frame + nutation + aberration) / 3600, 360)
}

/** The instant within 20 days of the guess at which the Sun reaches this longitude. */
export function findSolarLongitudeTime(longitude: number, guess: number): number {
  let low = guess - 20 * day
  let high = guess + 20 * day
  while (high - low > 0.5) {
    const middle = (low + high) / 2
    const ahead = modulo(computeSunLongitude(toJulianDate(middle)) - longitude + 180, 360) - 180
    if (ahead < 0) low = middle
    else high = middle
  }
  return (low + high) / 2
}

export function findSolarTermTime(year: number, name: string): number {
  const index = solarTermNames.indexOf(name)
  const guess = toBeijingInstant(year, Math.floor(index / 2) + 1, index % 2 ? 21 : 6, 0, 0)
  return findSolarLongitudeTime((285 + 15 * index) % 360, guess)
}

export interface SolarTermsAround {
  prev: SolarTermInstant
  next: SolarTermInstant
}

/** The last term that has begun at this Beijing time and the one that follows it. */
export const findSolarTermsAround = (moment: Date | WallClock) => findTermsAround(moment, 1)

/** The same for the twelve terms that open the months of the stems and branches. */
export const findMonthTermsAround = (moment: Date | WallClock) => findTermsAround(moment, 2)

function findTermsAround(moment: Date | WallClock, step: 1 | 2): SolarTermsAround {
  const clock = toWallClock(moment)
  const now = toTicks(clock) - beijingOffset
  const terms: SolarTermInstant[] = []
  for (let i = 2 * clock.month - 4; i < 2 * clock.month + 2; i += step) {
    const name = solarTermNames[modulo(i, 24)]
    terms.push({ name, date: findSolarTermTime(clock.year + Math.floor(i / 24), name) })
  }
  const next = terms.findIndex(({ date }) => date > now)
  return { prev: terms[next - 1], next: terms[next] }
}

/** "夏至2025.06.21 10:42 ~ 小暑2025.07.07 04:05" */
export function formatSolarTermSpan(moment: Date | WallClock): string {
  const { prev, next } = findSolarTermsAround(moment)
  return `${describe(prev)} ~ ${describe(next)}`
}

function describe({ name, date }: SolarTermInstant): string {
  const { year, month, day, hour, minute } = toBeijingClock(date)
  const [mm, dd, hh, min] = [month, day, hour, minute].map(twoDigits)
  return `${name}${year}.${mm}.${dd} ${hh}:${min}`
}
