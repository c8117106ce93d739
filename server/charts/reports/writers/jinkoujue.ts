import { clashOf, combinationOf } from '@/charts/calendar/stemsBranches'
import type { JinkoujueChart, JinkoujueRole } from '@/charts/jinkoujue/jinkoujueChart'
import { citeCare, elementNatures, isInSeason, weighBond } from './elements'
import { findGeneral } from './generals'
import { type Claim, toProvenance, unstop, type Writer } from './reading'
import { adviseOn, readQuestion, type Subject, sayOutlook, toOutlook } from './subjects'

const roleMatters: Record<JinkoujueRole, string> = {
  人元: '外面的人与事',
  贵神: '尊长、官事与职位',
  将神: '自己、妻室与钱财',
  地分: '家宅、根基与晚辈',
}

/** The place that a subject is read from, and the moves that further or hinder it. */
const subjectPlaces: Record<Subject, { role?: JinkoujueRole; helps?: string; hinders: string }> = {
  general: { hinders: '鬼动' },
  career: { role: '贵神', helps: '官动', hinders: '财动' },
  study: { role: '贵神', helps: '官动', hinders: '财动' },
  wealth: { role: '将神', helps: '财动', hinders: '贼动' },
  love: { role: '将神', hinders: '妻动' },
  lost: { role: '将神', helps: '财动', hinders: '贼动' },
  arrival: { hinders: '鬼动' },
  health: { role: '将神', hinders: '鬼动' },
}

export const writeJinkoujue: Writer<JinkoujueChart> = ({ chart, body, reportType }) => {
  const { positions, dongYao, keTi } = chart
  const { subject, asked, matter } = readQuestion(body, reportType)
  const [stem, spirit, general, ground] = positions
  const { role = chart.yongRole, helps, hinders } = subjectPlaces[subject]
  const used = positions.find(({ isYong }) => isYong)!
  const place = positions.find((position) => position.role === role)!
  const [help, hindrance] = [helps, hinders].map((move) => dongYao.find(({ name }) => name === move))
  const isVoid = used.isXunKong || used.isSiDaKong
  const lessonLuck = keTi.reduce(
    (sum, { luck }) => sum + { auspicious: 1, neutral: 0, inauspicious: -1 }[luck],
    0,
  )
  const strengthOf = ({ wangShuai }: typeof used) => (isInSeason(wangShuai) ? 1 : wangShuai === '休' ? 0 : -1)
  const outlook = toOutlook(
    strengthOf(used) + strengthOf(place) + Math.sign(lessonLuck) + (help ? 2 : 0) - (hindrance ? 1 : 0),
  )
  const bond = weighBond(general.wuxing, stem.wuxing)
  const state: Claim = [
    `${asked}，取${role}${place.char}，月令为“${place.wangShuai}”`,
    ['这一位无力，条件还欠缺', '这一位气平，须靠人力', '这一位有气，所问有根基'][strengthOf(place) + 1],
  ]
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
    summary: `${spirit.starName}临${ground.char}位，用在${used.role}${used.char}而${used.wangShuai}：${sayOutlook(subject, outlook)}。`,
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
        asks: [['用爻说明了什么？', chart.summary[0]]],
      },
      {
        title: '五动与成败',
        about: subject,
        points: [dongYao.map(({ name }) => name).join('、') || '四位无动', sayOutlook(subject, outlook)],
        claims: [
          state,
          ...chart.summary
            .slice(1)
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
          `${role}${place.char}`,
        ],
        cites: [subject === 'health' && citeCare(weakest.wuxing, `${weakest.wuxing}弱`)],
        asks: [['这件事到底成不成？', `我的看法是${sayOutlook(subject, outlook)}。${state.join('，')}。`]],
      },
      {
        title: '应期',
        about: 'timing',
        points: [isVoid ? '用爻落空，宜等' : `看用爻${used.char}`],
        claims: [timing],
      },
      adviseOn(subject, outlook, '合看用爻的旺衰与四位的生克', [
        Object.values(chart.shenSha).flat().includes('驿马') && ['课中见驿马', '走动比坐等有用'],
      ]),
    ],
    limits: '地分取得不同，便是另一课。金口诀长于断眼前的事，不宜用来推长远。',
  }
}
