import { toBeijingClock } from '@/charts/calendar/solarTerms'

const hour = 3_600_000
type Moment = string | number | Date

/** 2025-03-07T14:05:00+08:00: pages that cut the text show Beijing's clock, and those that parse it the right moment. */
export function toBeijingTime(time: Moment): string
export function toBeijingTime(time?: Moment): string | undefined
export function toBeijingTime(time?: Moment) {
  return time
    ? `${new Date(new Date(time).getTime() + 8 * hour).toISOString().slice(0, 19)}+08:00`
    : undefined
}

/** 2025-03-07 */
export const toBeijingDate = (time: Moment = Date.now()) => toBeijingTime(time).slice(0, 10)

/** Without its zone, which the app's formats read as the clock on the wall: `formatMonthDay(inBeijing(createdAt))`. */
export const inBeijing = (time?: Moment) => toBeijingTime(time)?.slice(0, 19)

/** Year, month, day, hour and minute of the present moment. */
export const beijingNow = () => toBeijingClock(Date.now())

/** When a day of Beijing's calendar begins, in milliseconds. */
export const beijingMidnight = (date: string) => Date.parse(`${date}T00:00:00+08:00`)

/** An hour of the day that is so many days from today, in milliseconds; 9.5 is half past nine. */
export const beijingHour = (inDays: number, hours: number) =>
  beijingMidnight(toBeijingDate()) + (inDays * 24 + hours) * hour

/** Whether the calendar has such a day: no 2025-02-30. */
export function isBeijingDate(text: string): boolean {
  const midnight = beijingMidnight(text)
  return !Number.isNaN(midnight) && toBeijingDate(midnight) === text
}
