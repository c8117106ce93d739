import { beijingNow } from '@server/base/beijingTime'
import { godThemes } from '@server/charts/baziSayings'
import { weighBazi } from '@server/charts/judgement/baziBalance'
import { elementNatures } from '@server/charts/judgement/elements'
import type { LifeSubject } from '@server/charts/judgement/subjects'
import { yearCounsel } from '@server/charts/reports/writers/bazi'
import { type Life, readYear } from '@server/charts/reports/writers/baziSubjects'
import type { ServerBaziChart } from '@/charts/bazi/serverChart'
import { clashOf, getTenGod, harmOf, pairAt } from '@/charts/calendar/stemsBranches'
import { type Draft, seeDoctor } from './draft'

const monthOpenings = '立春 惊蛰 清明 立夏 芒种 小暑 立秋 白露 寒露 立冬 大雪 小寒'.split(' ')
const seasons = ['春', '夏', '秋', '冬']

/** From October on, people ask about the year to come. */
export function yearInQuestion(): number {
  const { year, month } = beijingNow()
  return year + Number(month >= 10)
}

/** One year of a bazi, from one start of spring to the next. `lasting` is the draft of the whole life. */
export function draftFlowYear(chart: ServerBaziChart, isMale: boolean, year: number, lasting: Draft): Draft {
  const cycle = chart.qiYun.daYun.find(({ startYear, endYear }) => startYear <= year && year <= endYear)
  const flow = cycle?.liuNian.find((one) => one.year === year)
  if (!cycle || !flow) return lasting

  const balance = weighBazi(chart)
  const { helps, strength, useful, liked } = balance
  const life: Life = { chart, balance, isMale, years: [flow] }
  const day = chart.siZhu.ri
  const [gan, zhi] = flow.ganZhi
  const countHelp = (...characters: string[]) => characters.filter(helps).length

  const months = monthOpenings.map((opening, index) => {
    const pair = pairAt((year - 4) * 12 + 2 + index)
    const name = `${opening}后的${pair.gan}${pair.zhi}月`
    return { ...pair, name, help: countHelp(pair.gan, pair.zhi), isClash: pair.zhi === clashOf(day.zhi) }
  })
  type Month = (typeof months)[number]
  function readMonth({ name, gan, help, isClash }: Month): string {
    const god = getTenGod(day.gan, gan)
    return `${name}见${god}，事在${godThemes[god]}；${isClash ? '又冲日支，少作大决定' : yearCounsel[help]}。`
  }
  const nameAll = (chosen: Month[]) => chosen.map(({ name }) => name).join('、')
  const calm = months.filter(({ isClash }) => !isClash)
  const best = calm.filter(({ help }) => help === Math.max(...calm.map((one) => one.help)))

  const tell = (subject: LifeSubject, otherwise: string) =>
    `${flow.ganZhi}年，${readYear(life, subject, flow) || otherwise}。`

  return {
    dayun: [
      `日主${day.gan}${balance.own}，${strength}，以${useful}为用、${liked}为喜。`,
      `${cycle.startYear} 至 ${cycle.endYear} 年行${cycle.tianGan}${cycle.diZhi}大运，干透${cycle.ganShiShen}，这十年的主题是${godThemes[cycle.ganShiShen]}；${year} 年是其中第 ${year - cycle.startYear + 1} 年。`,
    ],
    liunian: [
      `${year} 年是${flow.ganZhi}年，从立春算起。天干${gan}是${flow.ganShiShen}，事多关乎${godThemes[flow.ganShiShen]}；地支${zhi}是${flow.zhiShiShen}。就喜忌而论，这一年${yearCounsel[countHelp(gan, zhi)]}。`,
      zhi === clashOf(cycle.diZhi) && `流年冲大运的${cycle.diZhi}，既定的安排多有改动。`,
    ],
    month: seasons.map(
      (season, index) =>
        `${season}：${months
          .slice(index * 3, index * 3 + 3)
          .map(readMonth)
          .join('')}`,
    ),
    career: [
      tell('career', '官杀与印星都不到位，职位少有变动，正好把手上的事做深') +
        (countHelp(gan, zhi) ? '' : '只是流年不得喜用，不宜冒进。'),
      lasting.career[0],
    ],
    wealth: [tell('wealth', '财星不到位，收入以平稳为主，量入为出'), lasting.wealth[0]],
    caution: [
      tell('health', '不冲日支，忌神也未加重，起居照常即可'),
      zhi === harmOf(day.zhi) && `${zhi}与日支${day.zhi}相害，亲近的人之间易生误会，有话早说。`,
      `${nameAll(months.filter(({ isClash }) => isClash))}冲日支${day.zhi}，行程别排得太满。`,
      seeDoctor,
    ],
    advice: [
      `一年之中，${nameAll(best)}最得喜用，要紧的事可以排在那时。`,
      `用神属${useful}，平日宜${elementNatures[useful].care}。八字只说时机的顺逆，主意还是要自己拿。`,
    ],
  }
}
