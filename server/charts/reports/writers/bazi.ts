import { passageOnStem } from '@server/charts/baziClassics'
import { dayMasters, godNatures, godThemes, patternNotes } from '@server/charts/baziSayings'
import { describeMoment } from '@server/charts/engines/momentTexts'
import { readMoment, readText } from '@server/charts/engines/parameters'
import { pillarLabels, weighBazi } from '@server/charts/judgement/baziBalance'
import { elementNatures, isInSeason } from '@server/charts/judgement/elements'
import { type LifeSubject, listLifeSubjects, subjectNames } from '@server/charts/judgement/subjects'
import type { Claim } from '@server/charts/judgement/verdict'
import type { ServerBaziChart, ServerLuckCycle } from '@/charts/bazi/serverChart'
import { elementOf, fiveElements, getMonthState } from '@/charts/calendar/stemsBranches'
import type { BaziChartView } from '@/charts/reports/chartViews'
import { type Life, readYear, subjectReaders } from './baziSubjects'
import { type Chapter, type Debate, toProvenance, unstop, type Writer } from './reading'

export const writeBazi: Writer<ServerBaziChart> = ({ chart, body, reportType, year }) => {
  const balance = weighBazi(chart)
  const years = chart.qiYun.daYun.flatMap(({ liuNian }) => liuNian).filter((one) => one.year >= year)
  const life: Life = { chart, balance, isMale: body.gender === '男', years: years.slice(0, 10) }
  const { ri, yue } = chart.siZhu
  const { own, strength, useful, liked, feared, pillars } = balance
  const subjects = listLifeSubjects(reportType).map((about) => ({ ...subjectReaders[about](life), about }))
  const view = drawBoard(life, year)
  const theme =
    reportType === 'general'
      ? `以${useful}为用，${groupCounsel[balance.groupOf(useful)]}`
      : `论${subjectNames[reportType]}，${subjects[0].points.join('，')}`

  return {
    school: '子平',
    summary: `${ri.gan}${own}生于${yue.zhi}月，${chart.geJu.name}而${strength}。${theme}。`,
    provenance: toProvenance({
      公历: describeMoment(readMoment(body)),
      农历: `${chart.lunarDate} ${chart.siZhu.shi.zhi}时`,
      出生地: readText(body, 'city'),
      真太阳时: chart.taiYangShi?.desc,
      起运: chart.qiYun.desc,
    }),
    details: [
      ...pillars.map(
        ({ label, gan, zhi, nayin, cangGan }) =>
          `${label}柱${gan}${zhi}（${nayin}），藏${cangGan.map((one) => one.gan + one.shiShen).join('、')}。`,
      ),
      `空亡${chart.kongWang}，胎元${chart.taiYuan.gan}${chart.taiYuan.zhi}，命宫${chart.mingGong.gan}${chart.mingGong.zhi}。`,
    ],
    debate: debateUse(life),
    chapters: [
      readNature(life),
      readPattern(life),
      ...subjects,
      reportType !== 'general' && readYears(life, reportType),
      readLuck(life, year),
    ],
    limits: '八字只有八个字，说不尽一个人。出生时刻若差一个时辰，时柱、强弱与用神都要重看。',
    facts: {
      pillarItems: view.pillars,
      wuXingCount: Object.fromEntries(
        fiveElements.map((element) => [
          element,
          pillars.flatMap(({ gan, zhi }) => [gan, zhi]).filter((one) => elementOf(one) === element).length,
        ]),
      ),
      ...{ geJu: chart.geJu.name, yongShen: useful, xiShen: liked, jiShen: feared },
    },
    view,
  }
}

const groupCounsel = {
  比劫: '得同道则事成',
  食伤: '才气要有去处',
  财星: '贵在把所学落到实处',
  官杀: '有规矩方能成器',
  印星: '先厚根基，再图进取',
}

function readNature({ chart: { siZhu }, balance }: Life): Chapter {
  const { ri, yue, shi } = siZhu
  const state = getMonthState(yue.zhi, balance.own)
  const roots = balance.pillars.filter(({ cangGan }) =>
    cangGan.some(({ gan }) => elementOf(gan) === balance.own),
  )
  const mainRoots = roots.filter(({ zhi }) => elementOf(zhi) === balance.own)
  const rooted = roots.map(({ label, zhi }) => `${label}支${zhi}`).join('、')
  return {
    title: '日主与性情',
    about: 'nature',
    points: [
      `${ri.gan}${balance.own}坐${ri.zhi}${ri.zhiShiShen}`,
      isInSeason(state) ? '得月令之气' : '不得月令之气',
    ],
    claims: [
      [`日主是${ri.gan}`, `取象为${dayMasters[ri.gan]}`],
      [
        `生于${yue.zhi}月，${balance.own}在此月${isInSeason(state) ? '得令' : '失令'}`,
        isInSeason(state) ? '底气是天生的，遇事先信自己' : '你习惯先看环境再出手，懂得借力',
      ],
      roots.length
        ? [
            `日主通根于${rooted}${mainRoots.length ? '' : '，所得不是本气'}`,
            ['根有而不深，须靠后天培养', '有一处立脚的地方，守住它便不慌'][mainRoots.length] ??
              '根扎得深，受了挫折也缓得过来',
          ]
        : ['四支都不藏日主的根', '随境而变是长处，只是要给自己找一个不变的依靠'],
      [`月干透${yue.gan}${yue.ganShiShen}`, `外人眼里的你${godNatures[yue.ganShiShen].trait}`],
      shi.ganShiShen !== yue.ganShiShen && [
        `时干透${shi.gan}${shi.ganShiShen}`,
        `年岁渐长，另一面会显出来：${godNatures[shi.ganShiShen].trait}`,
      ],
    ],
    cites: [
      { source: '滴天髓', at: passageOnStem(ri.gan).text, matchedOn: [`日主${ri.gan}`, `${yue.zhi}月`] },
    ],
    asks: [
      [
        '我的长处在哪里？',
        `一在日主${ri.gan}：${dayMasters[ri.gan]}。二在月干${yue.ganShiShen}：${godNatures[yue.ganShiShen].trait}。`,
      ],
    ],
  }
}

function readPattern({ chart, balance }: Life): Chapter {
  const { support, strength, useful, liked, feared, groupOf, shares, climate } = balance
  const { name } = chart.geJu
  const { liuChong, sanHe, sanHui } = chart.fenXiTiShi
  const [frame] = [...sanHui, ...sanHe]
  const { direction, months } = elementNatures[useful]
  return {
    title: '格局与用神',
    about: 'advice',
    points: [`${name}，${strength}`, `${useful}、${liked}于你有助，${feared}多则偏`],
    claims: [
      [
        `以月令${chart.siZhu.yue.zhi}取${name}`,
        unstop(patternNotes[name]).replace(/^[^，]*/, '单就格局而论'),
      ],
      [
        `比劫与印星合占 ${support}%`,
        `日主作${strength}论，${balance.isStrong ? '宜克宜泄，不宜再扶' : '宜生宜扶，不宜再耗'}`,
      ],
      [
        `${feared}（${groupOf(feared)}）占 ${shares[feared]}%，是失衡的来处`,
        `所以取${useful}（${groupOf(useful)}）为用神，${liked}为喜神：${groupCounsel[groupOf(useful)]}`,
      ],
      !shares[useful] && [`原局不见${useful}`, '用神要等大运、流年送来，平日更须有意去补'],
      climate && [
        `生在${climate === '火' ? '寒冬' : '盛夏'}`,
        `调候少不得${climate}，${balance.helps(climate) ? '与喜用一致，得之格外有力' : '它虽非喜用，也不可全无'}`,
      ],
      frame && [
        `地支成${frame}`,
        `这股力量${balance.helps(frame.at(-2)!) ? '正为我用，做事容易成势' : '不在喜用，须防一头偏重'}`,
      ],
      liuChong.length > 0 && [`局中${liuChong.join('、')}`, '有冲则动，住处或行当多半不止换一回'],
    ],
    teaching: ['旺者抑之，弱者扶之；先找出失衡的来处，再取能治它的一行。', strength, `用${useful}`],
    cites: [
      {
        source: '子平真诠',
        at: /七杀|伤官|月劫|羊刃|[正偏][官财印]|食神/.test(name) ? '财官印食' : '八字用神',
        matchedOn: [name],
      },
    ],
    asks: [
      [
        `用神是${useful}，平时怎么用？`,
        `${useful}是你的${groupOf(useful)}，要领是“${groupCounsel[groupOf(useful)]}”。方位在${direction}，时令在${months}，要紧的事可以排在那时。`,
      ],
    ],
  }
}

function readYears(life: Life, subject: LifeSubject): Chapter | false {
  const marked = life.years.flatMap((year) => {
    const says = readYear(life, subject, year)
    return says ? [{ says, name: `${year.year} 年${year.ganZhi}` }] : []
  })
  const claims = [...new Set(marked.map(({ says }) => says))].map((says): Claim => {
    const names = marked.filter((year) => year.says === says).map(({ name }) => name)
    return [names.join('、'), says]
  })
  return (
    claims.length > 0 && {
      title: `${subjectNames[subject]}的年份`,
      about: 'timing',
      points: [`往后十年，有 ${marked.length} 年值得留意`],
      claims,
      teaching: [
        '原局是伏笔，流年引动了相应的星或宫，事情才显出来。',
        `日柱${life.chart.siZhu.ri.gan}${life.chart.siZhu.ri.zhi}`,
      ],
      asks: [['最近的是哪一年？', `是 ${marked[0].name}：${marked[0].says}。`]],
    }
  )
}

/** By how many of stem and branch help. */
const cycleCounsel = [
  '干支都不在喜用，宜守成、练内功',
  '干支一半得力，有进有退，挑着做',
  '干支都是喜用，可以放手去做',
]
export const yearCounsel = ['助力少，稳住为先', '有顺有逆，量力而行', '助力多，宜把握']

function readLuck({ chart, balance: { helps, useful }, years }: Life, year: number): Chapter {
  const countHelp = (gan: string, zhi: string) => Number(helps(gan)) + Number(helps(zhi))
  const readCycle = ({ tianGan, diZhi, startYear, endYear, ganShiShen }: ServerLuckCycle): Claim => [
    `${startYear} 至 ${endYear} 年行${tianGan}${diZhi}大运，干透${ganShiShen}`,
    `这十年的主题是${godThemes[ganShiShen]}。${cycleCounsel[countHelp(tianGan, diZhi)]}`,
  ]
  const { daYun } = chart.qiYun
  const ahead = daYun.filter(({ endYear }) => endYear >= year)
  const cycles = ahead.length ? ahead.slice(0, 2) : daYun.slice(-1)
  const best = years.filter(({ ganZhi }) => helps(ganZhi[0]) && helps(ganZhi[1]))
  return {
    title: '大运与流年',
    about: 'timing',
    points: cycles.map(({ tianGan, diZhi, startYear }) => `${startYear} 年起行${tianGan}${diZhi}运`),
    claims: [
      ...cycles.map(readCycle),
      ...years
        .slice(0, 3)
        .map(
          ({ year, ganZhi, ganShiShen }): Claim => [
            `${year} 流年${ganZhi}，见${ganShiShen}`,
            `事多关乎${godThemes[ganShiShen]}，${yearCounsel[countHelp(ganZhi[0], ganZhi[1])]}`,
          ],
        ),
    ],
    teaching: ['大运管十年的气候，流年是一年的阴晴，都以是否扶助用神来定顺逆。', `用${useful}`],
    asks: [
      [
        '往后哪几年最顺？',
        best.length
          ? `十年之内，${best.map(({ year, ganZhi }) => `${year}（${ganZhi}）`).join('、')}干支都是喜用，大事可以排在这几年。`
          : `十年之内没有干支都是喜用的年份，不妨借每年的${elementNatures[useful].months}办要紧的事。`,
      ],
    ],
  }
}

function debateUse({ chart, balance }: Life): Debate {
  const { useful, liked, support, strength, climate, shares, feared } = balance
  const isExtreme = support <= 20 || support >= 80
  return {
    topic: '取用：这一盘最需要什么',
    verdict: `先${useful}后${liked}。`,
    reason: `帮身的力量占 ${support}%，日主${strength}；${feared}占 ${shares[feared]}%，须由${useful}来调。`,
    agreed: `月令是${chart.siZhu.yue.zhi}，一切从它说起。`,
    others: [
      ['格局派', `用神专指月令所成的${chart.geJu.name}，只问成败，不先论强弱。`],
      climate && ['调候派', `${chart.siZhu.yue.zhi}月寒暖失中，先要${climate}，再谈其余。`],
      isExtreme && ['从格之说', '力量如此悬殊，也有人主张顺其旺势而不扶抑，喜忌便相反，须以往事核对。'],
      ['盲派', `不论旺衰，只看日柱${chart.siZhu.ri.gan}${chart.siZhu.ri.zhi}与他柱的冲合做了什么功。`],
    ],
  }
}

const unluckyStars = ['羊刃', '劫煞', '亡神', '孤辰', '寡宿', '十恶大败', '阴差阳错', '魁罡']

function drawBoard({ chart, balance }: Life, year: number): BaziChartView {
  const ties = chart.fenXiTiShi
  const relations = {
    合: [...ties.ganHe, ...ties.liuHe, ...ties.sanHe],
    会: ties.sanHui,
    冲: ties.liuChong,
    刑: [...ties.sanXing, ...ties.ziXing],
    害: ties.liuHai,
  }
  return {
    pillars: balance.pillars.map((pillar) => ({
      ...pillar,
      ganWuXing: elementOf(pillar.gan),
      zhiWuXing: elementOf(pillar.zhi),
      isDay: pillar.label === '日',
    })),
    wuXingEnergy: fiveElements.map((name) => ({ name, value: balance.shares[name] })),
    geJu: { yongShen: balance.useful, xiShen: balance.liked, jiShen: balance.feared },
    daYun: chart.qiYun.daYun.map(({ tianGan, diZhi, ganShiShen, startAge, startYear, endYear }) => ({
      ...{ ganZhi: tianGan + diZhi, ganShiShen, startAge, endAge: startAge + 9, startYear },
      current: startYear <= year && year <= endYear,
    })),
    relations: Object.entries(relations).flatMap(([label, items]) =>
      items.length ? [{ label, items }] : [],
    ),
    shenSha: chart.shenSha.map(({ name, pillar }) => ({
      name,
      pillar: pillarLabels[pillar as keyof typeof pillarLabels],
      type: unluckyStars.includes(name) ? 'xiong' : 'ji',
    })),
  }
}
