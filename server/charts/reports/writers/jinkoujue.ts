import { elementNatures, weighBond } from '@server/charts/judgement/elements'
import { judgeJinkoujue, strengthOf } from '@server/charts/judgement/jinkoujue'
import { readQuestion } from '@server/charts/judgement/subjects'
import type { Claim } from '@server/charts/judgement/verdict'
import { clashOf, combinationOf } from '@/charts/calendar/stemsBranches'
import type { JinkoujueChart, JinkoujueRole } from '@/charts/jinkoujue/jinkoujueChart'
import { adviseOn } from './advice'
import { citeCare } from './citations'
import { findGeneral } from './generals'
import { toProvenance, unstop, type Writer } from './reading'

const roleMatters: Record<JinkoujueRole, string> = {
  人元: '外面的人与事',
  贵神: '尊长、官事与职位',
  将神: '自己、妻室与钱财',
  地分: '家宅、根基与晚辈',
}

export const writeJinkoujue: Writer<JinkoujueChart> = ({ chart, body, reportType }) => {
  const { positions, dongYao, keTi } = chart
  const { subject, asked, matter } = readQuestion(body, reportType)
  const [stem, spirit, general, _ground] = positions
  const { used, place, help, hindrance, verdict } = judgeJinkoujue(chart, subject)
  const [reason, outcome] = verdict.claim
  const isVoid = used.isXunKong || used.isSiDaKong
  const bond = weighBond(general.wuxing, stem.wuxing)
  const timing: Claim = isVoid
    ? [`用爻${used.char}落空`, `要出了这一旬才作得准，可留意${elementNatures[used.wuxing].months}`]
    : used.role === '人元'
      ? [
          `用爻是人元${used.char}${used.wuxing}`,
          `应在${used.char}日，远则在${elementNatures[used.wuxing].months}`,
        ]
      : [
          `用爻是${used.char}`,
          `逢${used.char}或${combinationOf(used.char)}的日月易成，逢${clashOf(used.char)}易变`,
        ]
  const [weakest] = positions.toSorted((one, other) => strengthOf(one) - strengthOf(other))

  return {
    school: '金口诀',
    summary: `${verdict.claim.join('：')}。`,
    provenance: toProvenance({
      所问: matter,
      时间: chart.dateLabel,
      四柱: Object.values(chart.pillars).join(' '),
      月将: chart.yuejiang.zhi + chart.yuejiang.name,
      地分: `${chart.difen.zhi}（${chart.difen.method}）`,
    }),
    details: positions.map(
      ({ role, gan = '', char, starName, wuxing, yinyang, wangShuai }) =>
        `${role}：${[gan + char, starName, yinyang + wuxing, wangShuai, ...chart.shenSha[role]].filter(Boolean).join('，')}。`,
    ),
    debate: {
      topic: '旺衰：按月令，还是按课内',
      verdict: `按月令，用爻${used.char}为“${used.wangShuai}”。`,
      reason: `月建${chart.pillars.month[1]}是四位共同的天时，盘上所标的也是它。`,
      agreed: `依阴阳取用，用爻在${used.role}。`,
      others: [
        [
          '课内论旺的讲法',
          `只在${positions.map(({ wuxing }) => wuxing).join('、')}四者之间比较，不受克而能克人的为旺。`,
        ],
      ],
    },
    chapters: [
      {
        title: '四位与用爻',
        points: [`用爻在${used.role}`, ...keTi.map(({ name }) => name)],
        claims: [
          [
            `四位${positions.map(({ yinyang }) => yinyang).join('')}，用爻落在${used.role}`,
            `事情的重心在${roleMatters[used.role]}`,
          ],
          [`贵神是${spirit.starName}`, findGeneral(spirit.starName!).brings],
          [`将神${general.char}是你，人元${stem.char}是外人，${bond.towards('将神')}`, bond.says],
          ...keTi.map(({ name, desc }): Claim => [`课成${name}`, unstop(desc)]),
        ],
        teaching: [
          '人元、贵神、将神、地分由外而内。三阴一阳取阳，三阳一阴取阴，是为用爻。',
          `用爻${used.char}`,
        ],
        asks: [['用爻说明了什么？', chart.summary[1]]],
      },
      {
        title: '五动与成败',
        about: subject,
        points: [dongYao.map(({ name }) => name).join('、') || '四位无动', outcome],
        claims: [
          [asked, `看${place.role}${place.char}`],
          verdict.claim,
          ...chart.summary
            .slice(2)
            .map(
              (line): Claim => [
                line.slice(0, line.indexOf('，')),
                unstop(line.slice(line.indexOf('，') + 1)),
              ],
            ),
          help && [`${help.positions}，正合所问`, '是这一课最有利的一处'],
          hindrance && [`${hindrance.positions}，正犯所问`, '是这一课最要提防的一处'],
          subject === 'health' && [
            `四位中${weakest.role}${weakest.wuxing}最弱`,
            `传统上对应${elementNatures[weakest.wuxing].organs}`,
          ],
        ],
        teaching: [
          '四位之间有克才有动：干克方为妻动，神克干为官动，神克将为贼动，将克神为财动，方克干为鬼动。',
          `${place.role}${place.char}`,
        ],
        cites: [subject === 'health' && citeCare(weakest.wuxing, `${weakest.wuxing}弱`)],
        asks: [['这件事到底成不成？', `我的看法是${outcome}。${reason}。`]],
      },
      {
        title: '应期',
        about: 'timing',
        points: [isVoid ? '用爻落空，宜等' : `看用爻${used.char}`],
        claims: [timing],
      },
      adviseOn(subject, verdict, [
        Object.values(chart.shenSha).flat().includes('驿马') && ['课中见驿马', '走动比坐等有用'],
      ]),
    ],
    limits: '地分取得不同，便是另一课。金口诀长于断眼前的事，不宜用来推长远。',
  }
}
