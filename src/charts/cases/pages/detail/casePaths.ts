import type { BaziCase } from '@/charts/cases/baziCase'
import { buildYinpanMingliPath } from '@/charts/yinpanMingli/yinpanMingliCast'
import { buildZiweiPath } from '@/charts/ziwei/ziweiInput'
import { toQuery } from '@/core/server/path'

/** The address of a case's chart in the tool of this view; undefined when its birth is not wholly known. */
export function buildCaseChartPath(baziCase: BaziCase, view: string): string | undefined {
  const { title: name, birthYear: year, birthMonth: month, birthDay: day, birthHour: hour } = baziCase
  if (!year || !month || !day || hour == null) return undefined
  const gender = baziCase.gender === 'female' ? '女' : '男'
  const moment = { year, month, day, hour, minute: 0 }
  if (view === 'ZIWEI') return buildZiweiPath({ name, gender, y: year, m: month, d: day, hour, minute: 0 })
  if (view === 'MINGLI')
    return buildYinpanMingliPath({
      name,
      gender: baziCase.gender,
      ...moment,
      trueSolar: false,
      earlyZi: false,
    })
  // The case's pillars were cast by the Sun of Beijing; without a place the chart could show others.
  return `/paipan/bazi/result?${toQuery({ gender, ...moment, province: '北京市', city: '北京市' })}`
}
