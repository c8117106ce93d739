import { Refusal } from '@server/base/answers'
import { isRealMoment, type WallClock } from '@/charts/calendar/wallClock'

export type Parameters = Record<string, unknown>

/** The pages know by the first two characters that the input is at fault and not the service. */
export const badParameter = (reason: string) => new Refusal(`参数错误：${reason}`)

export function readWholeNumber(body: Parameters, name: string, min: number, max: number, fallback?: number) {
  const value = isMissing(body[name]) ? fallback : Number(body[name])
  if (value === undefined || !Number.isInteger(value) || value < min || value > max)
    throw badParameter(`${name} 应为 ${min} 至 ${max} 的整数`)
  return value
}

/** One of these texts; a missing one is the fallback. */
export function readChoice<T extends string>(
  body: Parameters,
  name: string,
  choices: readonly T[],
  fallback?: T,
): T {
  const value = isMissing(body[name]) ? fallback : choices.find((choice) => choice === body[name])
  if (value === undefined) throw badParameter(`${name} 应为 ${choices.join('、')} 之一`)
  return value
}

export const readFlag = (body: Parameters, name: string) => body[name] === true

export const readText = (body: Parameters, name: string) =>
  typeof body[name] === 'string' ? body[name].trim() : ''

/** The fields year, month, day, hour and minute; a missing minute is 0. */
export function readMoment(body: Parameters): WallClock {
  const moment = {
    year: readWholeNumber(body, 'year', 1900, 2101), // the lunar year 2100 ends in January 2101
    month: readWholeNumber(body, 'month', 1, 12),
    day: readWholeNumber(body, 'day', 1, 31),
    hour: readWholeNumber(body, 'hour', 0, 23),
    minute: readWholeNumber(body, 'minute', 0, 59, 0),
  }
  if (!isRealMoment(moment)) throw badParameter('日期不存在')
  return moment
}

const isMissing = (value: unknown) => value === undefined || value === null || value === ''
