import type { KeptChart } from '@server/charts/reports/writers'
import { serverPillarKeys } from '@/charts/bazi/baziChart'
import type { BaziResultData } from '@/charts/bazi/baziResult'
import { pillarKeys } from '@/charts/calendar/pillars'

/**
 * The engine's chart again, from what the result page has made of it. It is not cast anew: the page does not say with
 * which place and options it was cast, and the draft must speak of the pillars that the practitioner has seen.
 */
export function restoreBazi(data: BaziResultData): KeptChart {
  const [year, month, day, hour, minute] = (data.solarDate.match(/\d+/g) ?? []).map(Number)
  const pillars = pillarKeys.map((key) => {
    const { gan, zhi, shiShen, zhiShiShen, cangGan, naYin } = data.siZhu[key]
    const hidden = cangGan.map((one) => ({ gan: one.gan, shiShen: one.shen }))
    return [
      serverPillarKeys[key],
      { gan, zhi, ganShiShen: shiShen, zhiShiShen, cangGan: hidden, nayin: naYin },
    ]
  })
  const daYun = data.daYun.map((cycle) => ({
    ...{ startYear: cycle.year, endYear: cycle.year + 9, startAge: cycle.year - year + 1 },
    ...{ tianGan: cycle.gan, diZhi: cycle.zhi, ganShiShen: cycle.shiShen, zhiShiShen: cycle.shiShenZhi },
    liuNian: cycle.liuNian.map((one) => ({
      ...{ year: one.year, age: one.age, ganZhi: one.gan + one.zhi },
      ...{ ganShiShen: one.shiShen, zhiShiShen: one.shiShenZhi },
    })),
  }))
  const chart = {
    ...data,
    siZhu: Object.fromEntries(pillars),
    kongWang: data.siZhu.day.kongWang,
    shenSha: pillarKeys.flatMap((key) =>
      data.shenSha[key].map((name) => ({ name, pillar: serverPillarKeys[key] })),
    ),
    qiYun: { desc: data.qiYun, daYun },
  }
  return { tool: 'bazi', body: { gender: data.gender, year, month, day, hour, minute }, chart }
}
