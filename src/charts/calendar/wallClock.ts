export interface CalendarDate {
  year: number
  /** 1 to 12 */
  month: number
  day: number
}

/** A moment as clock and calendar on the wall show it, whatever the time zone of the device. */
export interface WallClock extends CalendarDate {
  hour: number
  minute: number
  second?: number
}

/** The local fields of a Date; a wall clock is given back as it is. */
export function toWallClock(moment: Date | WallClock): WallClock {
  if (!(moment instanceof Date)) return moment
  return {
    year: moment.getFullYear(),
    month: moment.getMonth() + 1,
    day: moment.getDate(),
    hour: moment.getHours(),
    minute: moment.getMinutes(),
    second: moment.getSeconds(),
  }
}

/** Milliseconds that a clock in Greenwich with these fields would stand for: good for differences and sums. */
export function toTicks({ year, month, day, hour, minute, second = 0 }: WallClock): number {
  const date = new Date(0)
  date.setUTCFullYear(year, month - 1, day)
  return date.setUTCHours(hour, minute, second)
}

export function fromTicks(ticks: number): WallClock {
  const date = new Date(ticks)
  return {
    year: date.getUTCFullYear(),
    month: date.getUTCMonth() + 1,
    day: date.getUTCDate(),
    hour: date.getUTCHours(),
    minute: date.getUTCMinutes(),
    second: date.getUTCSeconds(),
  }
}

export const addMinutes = (moment: WallClock, minutes: number) =>
  fromTicks(toTicks(moment) + minutes * 60_000)

/** Whole days since 1970-01-01. */
export const toDayNumber = ({ year, month, day }: CalendarDate) =>
  toTicks({ year, month, day, hour: 0, minute: 0 }) / 86_400_000

export function addDays(date: CalendarDate, days: number): CalendarDate {
  const { year, month, day } = fromTicks((toDayNumber(date) + days) * 86_400_000)
  return { year, month, day }
}

/** The first day of the month that is so many months away. */
export function firstOfMonth({ year, month }: CalendarDate, months = 0): CalendarDate {
  const { year: otherYear, month: otherMonth } = fromTicks(
    toTicks({ year, month: month + months, day: 1, hour: 0, minute: 0 }),
  )
  return { year: otherYear, month: otherMonth, day: 1 }
}

/** Day numbers carry over: the first of month 13 is the next January's. */
export const monthLength = (year: number, month: number) =>
  toDayNumber({ year, month: month + 1, day: 1 }) - toDayNumber({ year, month, day: 1 })

/** 0 is Sunday. */
export const getWeekday = (date: CalendarDate) => (((toDayNumber(date) + 4) % 7) + 7) % 7

/** Whether the calendar has this day and the clock this time: no 30 February, no hour 24. */
export function isRealMoment(moment: WallClock): boolean {
  const { year, month, day, hour, minute } = moment
  if (![year, month, day, hour, minute].every(Number.isInteger)) return false
  const real = fromTicks(toTicks(moment))
  return (
    real.year === year &&
    real.month === month &&
    real.day === day &&
    real.hour === hour &&
    real.minute === minute
  )
}
