import { computePillars } from '@server/charts/engines/chartMoment'
import { describeMoment } from '@server/charts/engines/momentTexts'
import { readMoment } from '@server/charts/engines/parameters'
import { elementAfter, elementNatures, isInSeason, weighBond } from '@server/charts/judgement/elements'
import { readQuestion, type Subject } from '@server/charts/judgement/subjects'
import { type Claim, judge } from '@server/charts/judgement/verdict'
import { getMonthState } from '@/charts/calendar/stemsBranches'
import { lineNames } from '@/charts/hexagrams/hexagrams'
import { tiyongVerdicts, topicVerdicts } from '@/charts/hexagrams/tiyong'
import { trigramByNumber, trigramElements } from '@/charts/hexagrams/trigrams'
import type { MeihuaChart } from '@/charts/meihua/meihuaChart'
import type { MeihuaChartView } from '@/charts/reports/chartViews'
import { adviseOn } from './advice'
import { citeChanges } from './citations'
import { toProvenance, unstop, type Writer } from './reading'

const trigramNatures: Record<string, string> = {
  乾: '刚健，是上司、长者与决断',
  兑: '和悦，是言谈、口舌与缺口',
  离: '光明，是文书、名声与依附',
  震: '奋起，是行动、消息与惊动',
  巽: '顺入，是往来、买卖与犹豫',
  坎: '险陷，是辛劳、流动与隐情',
  艮: '静止，是门槛、积蓄与等待',
  坤: '柔顺，是众人、土地与承载',
}

const topics: Record<Subject, string> = {
  general: '运势',
  study: '运势',
  career: '事业',
  wealth: '求财',
  love: '婚恋',
  health: '健康',
  lost: '寻物',
  arrival: '运势',
  lawsuit: '官讼',
  home: '运势',
  travel: '出行',
}

export const writeMeihua: Writer<MeihuaChart> = ({ chart, body, reportType }) => {
  const { ben, hu, bian, moving, tiyong } = chart
  const { tiName, tiWx, yongName, yongWx, relation, movingInLower } = tiyong
  const { subject, asked, matter } = readQuestion(body, reportType)
  const moment = readMoment(body)
  const month = computePillars({ clock: moment, local: moment }).month.zhi
  const state = getMonthState(month, tiWx)
  const meet = (number: number, wording?: 1) => {
    const name = trigramByNumber[number]
    return { trigram: name + trigramElements[name], ...weighBond(tiWx, trigramElements[name], wording) }
  }
  const middle = [meet(hu.lower), meet(hu.upper)]
  const end = meet(movingInLower ? bian.lower : bian.upper, 1)
  // As on the page, the base hexagram decides; the others tell the way there.
  const bond = weighBond(tiWx, yongWx)
  const verdict = judge(subject, [[bond.score, `本卦${ben.name}，${relation}`, bond.says]])
  const [ground, outcome] = verdict.claim
  const ending: Claim = moving
    ? [
        `${lineNames[moving - 1]}动，变为${bian.name}，用卦化作${end.trigram}，${end.towards('体')}`,
        `到了末后，${end.says}`,
      ]
    : ['卦中没有动爻', '局面大体维持原样']
  const helper = elementAfter(tiWx, -1)
  const timing: Claim = [
    `体卦属${tiWx}，得${helper}而生`,
    `事情多在${elementNatures[helper].months}或${elementNatures[tiWx].months}见起色`,
  ]
  const rule = relation.replace('体', tiWx).replace('用', yongWx)

  return {
    school: '梅花易数',
    summary: `${verdict.claim.join('：')}。`,
    provenance: toProvenance({ 所问: matter, 时间: describeMoment(moment), 起法: chart.formula }),
    details: [
      `本卦${ben.name}，互卦${hu.name}，变卦${bian.name}，错卦${chart.cuo.name}，综卦${chart.zong.name}。`,
      `体卦${tiName}${tiWx}，用卦${yongName}${yongWx}；${month}月体卦为“${state}”。`,
    ],
    debate: {
      topic: '轻重：看开头，还是看结局',
      verdict: '以本卦的体用定成败，互卦看经过，变卦看收场。',
      reason: `本卦${relation}，${outcome}；${ending[0]}。`,
      agreed: `${tiName}是体，${yongName}是用。`,
      others: [
        [
          '始终并重的讲法',
          `把${bian.name}与体卦的生克也折算进来，${end.score > 0 ? '先难的也算后成' : '先成的也要打折'}。`,
        ],
        ['重外应的讲法', '起卦那一刻的所见所闻也要入卦，这只有你自己知道。'],
      ],
    },
    chapters: [
      {
        title: '体用与开端',
        about: subject,
        points: [`体${tiName}${tiWx}，用${yongName}${yongWx}`, relation],
        claims: [
          [`体卦是${tiName}，代表你`, `其性${trigramNatures[tiName]}`],
          [`用卦是${yongName}，代表所问`, `其性${trigramNatures[yongName]}`],
          [`${asked}，本卦${relation}`, unstop(topicVerdicts[topics[subject]][relation])],
          verdict.claim,
          [
            `${month}月里${tiWx}为“${state}”`,
            isInSeason(state) ? '体卦得时，自身有力' : '体卦不得时，自身力薄',
          ],
        ],
        teaching: ['不动的一卦为体，动的一卦为用。体宜受生、宜旺，不宜受克。', relation],
        cites: [
          citeChanges(ben.name, 'judgment', `本卦${ben.name}`),
          relation !== '比和' && { source: '梅花易数', at: rule, matchedOn: [rule] },
        ],
        asks: [['这件事到底成不成？', `我的看法是${outcome}。${ground}；${ending.join('，')}。`]],
      },
      {
        title: '经过与结局',
        about: 'timing',
        points: [`互见${hu.name}`, moving > 0 && `变为${bian.name}`],
        claims: [
          [
            `互卦${hu.name}，下互${middle[0].trigram}${middle[0].towards('体')}`,
            `事到中途，${middle[0].says}`,
          ],
          middle[1].name !== middle[0].name && [
            `上互${middle[1].trigram}${middle[1].towards('体')}`,
            `另一面，${middle[1].says}`,
          ],
          ending,
          timing,
        ],
        teaching: [
          '本卦的体用定成败；互卦是中间，变卦是收场，也拿来与体卦论生克。',
          `互卦${hu.name}`,
          `变卦${bian.name}`,
        ],
        cites: [moving > 0 && citeChanges(ben.name, moving, `${lineNames[moving - 1]}动`)],
        asks: [['大概什么时候有消息？', `${timing.join('，')}。`]],
      },
      {
        ...adviseOn(subject, verdict, [
          [`把卦倒过来是${chart.zong.name}`, '那是对方眼里的同一件事，决定之前不妨换位想一遍'],
        ]),
        cites: [citeChanges(ben.name, 'image', `本卦${ben.name}`)],
      },
    ],
    limits: '梅花易数重在起念的一刻，一事不宜反复占。报告看不到当时的外应，只就卦论卦。',
    view: drawBoard(chart),
  }
}

function drawBoard({ ben, hu, bian, cuo, zong, moving, tiyong }: MeihuaChart): MeihuaChartView {
  const five = { 本卦: ben, 互卦: hu, 变卦: bian, 错卦: cuo, 综卦: zong }
  return {
    hexes: Object.entries(five).map(([label, { name, lines, upper, lower }]) => ({
      ...{ label, name, lines, upperName: trigramByNumber[upper], lowerName: trigramByNumber[lower] },
      movingYao: label === '本卦' && moving ? moving : undefined,
      highlight: label === '本卦',
    })),
    tiyong: {
      ...tiyong,
      tiPosition: `体在${tiyong.movingInLower ? '上' : '下'}卦，用在${tiyong.movingInLower ? '下' : '上'}卦`,
      relationHint: tiyongVerdicts[tiyong.relation].text,
    },
  }
}
