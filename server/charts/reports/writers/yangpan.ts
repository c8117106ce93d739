import { describeMoment } from '@server/charts/engines/momentTexts'
import { readMoment, readText } from '@server/charts/engines/parameters'
import { elementNatures, weighBond } from '@server/charts/judgement/elements'
import {
  describePillars,
  type NinePalaces,
  readNinePalaces,
  subjectSigns,
} from '@server/charts/judgement/ninePalaces'
import { type LifeSubject, listLifeSubjects, sayBond, subjectNames } from '@server/charts/judgement/subjects'
import type { Claim } from '@server/charts/judgement/verdict'
import { elementOf, getTenGod } from '@/charts/calendar/stemsBranches'
import type { QimenBoard } from '@/charts/qimen/qimenBoard'
import { citeCare, citeTrigram } from './citations'
import { nameJu } from './qimen'
import { type Chapter, toProvenance, type Writer } from './reading'

const sayLuck = (luck: number) => (luck > 0 ? '吉多于凶' : luck < 0 ? '多经磨炼' : '吉凶相抵')

/** The qimen board of a birth: the day's stem is the person, the other pillars are their family. */
export const writeYangpan: Writer<QimenBoard> = ({ chart, body, reportType, year }) => {
  const { siZhu, daYun } = chart.mingli!
  const lodging = body.jigongMethod === 'yanggenyin' && chart.dunType === 'yang' ? 8 : 2
  const board = readNinePalaces(chart.gongs, siZhu, lodging)
  const self = board.locateStem(siZhu.ri)
  const subjects = listLifeSubjects(reportType).map((subject) => readSubject(board, subject))
  const [way] = board.luckyWays()
  const kin = (
    [
      ['年干', siZhu.nian, '父母长辈'],
      ['月干', siZhu.yue, '兄弟朋友'],
      ['时干', siZhu.shi, '子女晚辈'],
    ] as const
  ).map(([label, pillar, who]): Claim => {
    const { name, element } = board.locateStem(pillar)
    const bond = weighBond(self.element, element)
    return [
      `${label}${board.nameStem(pillar)}落${name}，${bond.towards('命宫')}`,
      `${who}${kinBonds[bond.name]}`,
    ]
  })
  const ahead = daYun.filter(({ startYear }) => startYear + 10 > year)
  const periods = (ahead.length ? ahead.slice(0, 3) : daYun.slice(-1)).map((period): Claim => {
    const { name, luck, gist } = board.locateStem(period)
    return [
      `${period.startYear} 年起行${period.gan}${period.zhi}大运，运干落${name}`,
      `${sayLuck(luck)}：${gist.join('，')}`,
    ]
  })

  return {
    school: '奇门命理',
    summary: `日干${siZhu.ri.gan}落${self.name}，${self.palace.star}${self.palace.men}同宫。${
      reportType === 'general'
        ? `${sayLuck(self.luck)}，得力在${way.direction}`
        : `论${subjectNames[reportType]}，${subjects[0].points.join('，')}`
    }。`,
    provenance: toProvenance({
      出生: describeMoment(readMoment(body)),
      出生地: readText(body, 'place'),
      四柱: describePillars(siZhu),
      定局: `${nameJu(chart)}（${chart.yongShi}）`,
    }),
    details: board.details,
    debate: {
      topic: '立命：以日干，还是以年干',
      verdict: `以日干所落的${self.name}为命宫。`,
      reason: '终身局里四柱各有所指，年干已用来看父母，本人便归日干。',
      agreed: `此局是${nameJu(chart)}，值符${chart.zhiFu}。`,
      others: [['重年命的讲法', `以年干${siZhu.nian.gan}所落的${board.locateStem(siZhu.nian).name}看本人。`]],
    },
    chapters: [
      {
        title: '命宫与性情',
        about: 'nature',
        points: [`命宫在${self.name}`, sayLuck(self.luck)],
        claims: [
          [
            `日干${board.nameStem(siZhu.ri)}落${self.name}`,
            '这一宫就是你，宫里的门、星、神是你一生惯用的路数',
          ],
          ...self.claims,
        ],
        teaching: [
          '以出生的时辰起局，日干落宫为本人：星看禀性，门看行事，神看际遇。',
          `日干${siZhu.ri.gan}`,
          self.name,
        ],
        cites: [self.palace.index !== 5 && citeTrigram(self.name[0], `命宫在${self.name}`)],
        asks: [
          [
            '我适合往哪个方向发展？',
            `三吉门里${way.palace.men}落得最好，在${way.name}，即出生地的${way.direction}方。`,
          ],
        ],
      },
      ...subjects,
      { title: '六亲', points: ['年为父母，月为同辈，时为子女'], claims: kin },
      {
        title: '大运',
        about: 'timing',
        points: ['运干落到哪一宫，十年便带那一宫的气象'],
        claims: periods,
        asks: [['眼下这步运怎么样？', `${periods[0].join('，')}。`]],
      },
    ],
    limits: '终身局随时辰而变，出生时刻不准，全局都要重排。它说的是倾向，不是定数。',
    facts: {
      pillarItems: Object.values(siZhu).map(({ gan, zhi }, index) => ({
        ...{ label: '年月日时'[index], gan, zhi, ganWuXing: elementOf(gan), zhiWuXing: elementOf(zhi) },
        ganShiShen: getTenGod(siZhu.ri.gan, gan),
        zhiShiShen: getTenGod(siZhu.ri.gan, zhi),
      })),
    },
  }
}

const kinBonds: Record<string, string> = {
  比和: '与你声气相通，遇事能商量',
  我生彼: '多靠你照应，你付出得多',
  我克彼: '肯听你的，只是别管得太紧',
  彼克我: '对你要求高，有压力也有督促',
  彼生我: '是你的后盾，得他们的力',
}

function readSubject(board: NinePalaces, subject: LifeSubject): Chapter {
  const [sign, meaning] = subjectSigns[subject]
  const self = board.locateStem(board.pillars.ri)
  const use = board.locate(sign)
  const bond = weighBond(self.element, use.element)
  const { organs, care } = elementNatures[use.element]
  const isHealth = subject === 'health'
  const verdict: Claim = isHealth
    ? [`${use.name}属${use.element}`, `传统上对应${organs}，平日宜${care}`]
    : [`此宫属${use.element}，${bond.towards('命宫')}`, sayBond(subject, bond)]
  return {
    title: `${subjectNames[subject]}看${sign}`,
    about: subject,
    points: [`${sign}落${use.name}`, isHealth ? `留意${organs}` : sayLuck(use.luck)],
    claims: [
      [`${sign}落在${use.name}`, `它代表${meaning}，方位在${use.direction}`],
      ...(isHealth || use.name === self.name ? [] : use.claims),
      verdict,
    ],
    teaching: [`${sign}主${meaning}，看它的落宫，再看那一宫与命宫的生克。`, `${sign}落${use.name}`],
    cites: [isHealth && citeCare(use.element, `天芮落${use.name}`)],
    asks: [[`${subjectNames[subject]}上最要紧的是什么？`, `${sign}落${use.name}；${verdict.join('，')}。`]],
  }
}
