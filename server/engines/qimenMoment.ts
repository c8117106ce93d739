import { toTrueSolarClock } from '@/charts/calendar/fourPillars'
import { formatSolarTermSpan } from '@/charts/calendar/solarTerms'
import type { WallClock } from '@/charts/calendar/wallClock'
import { type Ju, parseJu } from '@/charts/qimen/ju'
import type { TermSpan, TrueSolarTime } from '@/charts/qimen/qimenBoard'
import { badParameter, type Parameters, readFlag, readMoment, readText } from './parameters'

/** The place that the app's pages use while none is chosen. */
const defaultLongitude = 115.42

export interface ChartMoment {
  moment: WallClock
  /** Present when the moment was corrected. */
  trueSolar?: TrueSolarTime
}

export function readChartMoment(body: Parameters, correctionFlag = 'trueSolar'): ChartMoment {
  const moment = readMoment(body)
  return readFlag(body, correctionFlag) ? correctToSun(moment, readLongitude(body)) : { moment }
}

export function correctToSun(clock: WallClock, longitude: number): ChartMoment {
  const moment = toTrueSolarClock(clock, longitude)
  return { moment, trueSolar: { hour: moment.hour, minute: moment.minute } }
}

function readLongitude({ lng }: Parameters): number {
  const longitude = Number(lng ?? 0) || defaultLongitude
  if (Math.abs(longitude) > 180) throw badParameter('lng 应为 -180 至 180 的经度')
  return longitude
}

/** The ju that a text such as 阳遁3局 names, or none when the field is empty. */
export function readJu(body: Parameters, name: string): Ju | undefined {
  const label = readText(body, name)
  if (!label) return undefined
  const ju = parseJu(label)
  if (!ju) throw badParameter(`${name} 应为阳遁1局至阴遁9局之一`)
  return ju
}

export function getTermSpan(moment: WallClock): TermSpan {
  const [begin, end] = formatSolarTermSpan(moment).split(' ~ ')
  return { name: begin.slice(0, 2), start: begin.slice(2), nextName: end.slice(0, 2), end: end.slice(2) }
}
