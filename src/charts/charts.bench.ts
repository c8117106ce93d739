import { castBazi } from '@server/charts/engines/bazi/castBazi'
import { reverseBazi } from '@server/charts/engines/bazi/reverseBazi'
import { bench, describe } from 'vitest'
import { buildAlmanacDay } from './almanac/almanacDay'
import { findAuspiciousDates } from './almanac/auspiciousDates'
import { buildMonthGrid, buildYearOverview } from './almanac/monthGrid'
import { buildTodayAlmanac } from './almanac/todayAlmanac'
import { normalizeBaziChart } from './bazi/baziChart'
import { baziHistoryStore, keepBaziChart } from './bazi/baziHistory'
import { readBaziQuery } from './bazi/baziQuery'

const moment = { year: 2025, month: 6, day: 30, hour: 12, minute: 0 }
const birth = { ...moment, gender: '男', city: '北京', useTrueSolarTime: true }
const chart = normalizeBaziChart(castBazi(birth))
const pillars = { year: '甲辰', month: '丙寅', day: '甲辰', hour: '己巳' }

// Steps of the year and of the search are short; only their sum is measured here.
describe('calendar', () => {
  bench('today', () => void buildTodayAlmanac(moment))
  bench('a day', () => void buildAlmanacDay(moment))
  bench('a month', () => void buildMonthGrid(2025, 7))
  bench('a year', async () => void (await buildYearOverview(2025)))
  bench('good days of a year', async () => void (await findAuspiciousDates(['嫁娶'], 365, 20)))
})

describe('bazi', () => {
  bench('a chart', () => void normalizeBaziChart(castBazi(birth)))
  bench('keeping it among 500', () => void keepBaziChart(chart, readBaziQuery({}), {}), {
    setup() {
      const cast = { gender: '男', ...moment, pinned: true }
      for (let i = 0; i < 500; i++) baziHistoryStore.save({ ...cast, name: `${i}` })
    },
  })
  bench('the dates of four pillars', () => void reverseBazi(pillars, 2026))
})
