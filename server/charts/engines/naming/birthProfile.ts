import { castBazi } from '@server/charts/engines/bazi/castBazi'
import { shareElements } from '@server/charts/engines/elementShares'
import { badParameter, type Parameters, readMoment, readText } from '@server/charts/engines/parameters'
import { weighBazi } from '@server/charts/judgement/baziBalance'
import type { ServerBaziChart } from '@/charts/bazi/serverChart'
import { elementOf } from '@/charts/calendar/stemsBranches'
import type { WallClock } from '@/charts/calendar/wallClock'
import type { NamingPillar, NamingProfile } from '@/charts/naming/nameDetail'
import { parseBirth, zodiacSignFor } from '@/charts/naming/namingOptions'
import { twoDigits } from '@/core/format'

export function readBirth(text: string): WallClock {
  const moment = parseBirth(text)
  if (!moment) throw badParameter('birth 应为 YYYY-MM-DD HH:MM')
  return readMoment({ ...moment })
}

const labels = { nian: '年柱', yue: '月柱', ri: '日柱', shi: '时柱' } as const

/** The pillars follow the Sun over the place of birth where that place is known, unless `trueSolar` is false. */
export function castProfile(body: Parameters): NamingProfile & { lunarDate: string } {
  const birth = readBirth(readText(body, 'birth'))
  const gender = body.gender === '女' ? '女' : '男'
  const chart = castBazi({
    ...birth,
    gender,
    city: readText(body, 'city'),
    useTrueSolarTime: body.trueSolar !== false,
  })
  const pillars = (Object.keys(labels) as (keyof typeof labels)[]).map((key): NamingPillar => {
    const { gan, zhi, ganShiShen, cangGan, nayin } = chart.siZhu[key]
    return {
      label: labels[key],
      shishen: ganShiShen,
      gan,
      zhi,
      ganWuxing: elementOf(gan),
      zhiWuxing: elementOf(zhi),
      canggan: cangGan.map((hidden) => hidden.gan).join(''),
      nayin,
    }
  })
  const ratio = Object.entries(shareElements(pillars)).map(([name, pct]) => ({ name, pct }))
  const sun = chart.taiYangShi
  const { year, month, day, hour, minute } = birth
  return {
    gender,
    shengxiao: chart.shengXiao,
    xingzuo: zodiacSignFor(birth.month, birth.day),
    birthText: `${year}年${month}月${day}日 ${twoDigits(hour)}:${twoDigits(minute)}（${chart.lunarDate}）`,
    pillars,
    trueSolarText: sun
      ? `${twoDigits(sun.adjustedHour)}:${twoDigits(sun.adjustedMinute)}（${sun.desc}）`
      : '未启用，按钟表时间排盘',
    wuxingRatio: ratio,
    ...findFavourable(chart),
    lunarDate: chart.lunarDate,
  }
}

/** The same useful elements as in the reading of the birth chart. */
function findFavourable(chart: ServerBaziChart) {
  const { own, support, isStrong, useful, liked } = weighBazi(chart)
  return {
    xiyong: [useful, liked],
    xiyongNote: `日主${chart.siZhu.ri.gan}${own}，帮身的占${support}%，身${isStrong ? '强，宜泄宜克' : '弱，宜生宜扶'}。`,
    xiyongSource: { source: '滴天髓', quote: '能知衰旺之真机，其于三命之奥，思过半矣。' },
  }
}
