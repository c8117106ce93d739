const offset = 8 * 3_600_000

/** 2025-03-07T14:05:00+08:00: pages that cut the text show Beijing's clock, and those that parse it the right moment. */
export function toBeijingTime(time: string | number): string
export function toBeijingTime(time?: string | number): string | undefined
export function toBeijingTime(time?: string | number) {
  return time ? `${new Date(new Date(time).getTime() + offset).toISOString().slice(0, 19)}+08:00` : undefined
}

/** 2025-03-07 */
export const toBeijingDate = (time: string | number = Date.now()) => toBeijingTime(time).slice(0, 10)

/** When a day of Beijing's calendar begins, in milliseconds. */
export const beijingMidnight = (date: string) => Date.parse(`${date}T00:00:00+08:00`)
