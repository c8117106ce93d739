import type { BaziCase } from '@/charts/cases/baziCase'
import { payloadPath } from '@/charts/workbench/payloadPath'
import { toQuery } from '@/core/server/path'

// The tools show the library’s entry, so their own builders of these addresses would close a circle of imports.

/** The address of a case's chart in the tool of this view; undefined when its birth is not wholly known. */
export function buildCaseChartPath(baziCase: BaziCase, view: string): string | undefined {
  const { title: name, birthYear: year, birthMonth: month, birthDay: day, birthHour: hour } = baziCase
  if (!year || !month || !day || hour == null) return undefined
  const gender = baziCase.gender === 'female' ? '女' : '男'
  const moment = { year, month, day, hour, minute: 0 }
  if (view === 'ZIWEI')
    return payloadPath('/pkg-paipan/ziwei/result', {
      name,
      gender,
      y: year,
      m: month,
      d: day,
      hour,
      minute: 0,
    })
  if (view === 'MINGLI') {
    const cast = { name, gender: baziCase.gender, ...moment, trueSolar: false, earlyZi: false }
    return payloadPath('/pkg-paipan/yinpan-mingli/result', cast)
  }
  // The case's pillars were cast by the Sun of Beijing; without a place the chart could show others.
  return `/paipan/bazi/result?${toQuery({ gender, ...moment, province: '北京市', city: '北京市' })}`
}
