import { describeMoment, describePair } from '@server/charts/engines/momentTexts'
import { elementNatures, isInSeason, weighBond } from '@server/charts/judgement/elements'
import { kinMatters, subjectKin } from '@server/charts/judgement/kin'
import { readQuestion, type Subject } from '@server/charts/judgement/subjects'
import { type Claim, judge, type Sign } from '@server/charts/judgement/verdict'
import { earthlyBranches, elementOf, getMonthState } from '@/charts/calendar/stemsBranches'
import type { DaliurenChart } from '@/charts/daliuren/daliurenChart'
import type { DaliurenChartView } from '@/charts/reports/chartViews'
import { adviseOn } from './advice'
import { citeChanges } from './citations'
import { findGeneral } from './generals'
import { type Maybe, toProvenance, unstop, type Writer } from './reading'

/** What each kind of lesson says, and for the main ones the hexagram that the tradition sets beside it. */
const lessonKinds: Partial<Record<string, [says: string, hexagram?: string]>> = {
  元首: ['上克下，顺理成章，事从外起', '乾为天'],
  重审: ['下贼上，事从内起，须再三斟酌', '坤为地'],
  知一: ['面前不止一条路，宜取近的、熟的那条', '水地比'],
  涉害: ['要先经一番艰难，苦尽而后成', '坎为水'],
  遥克: ['起初声势大，落到实处却轻', '火泽睽'],
  昴星: ['进退都有关隘', '天泽履'],
  别责: ['条件不齐，须另借他力', '风水涣'],
  八专: ['内外不分，宜同心，忌公私混淆', '天火同人'],
  伏吟: ['天地不动，事多停滞', '艮为山'],
  反吟: ['来去反复，定了的事还会再变', '震为雷'],
  进连茹: ['一事牵一事，顺势向前'],
  退连茹: ['欲进反退，来回多'],
  炎上: ['三传合成火局，来得快而显，难持久'],
  曲直: ['三传合成木局，先曲后直，渐渐生长'],
  从革: ['三传合成金局，有去旧更新之事'],
  润下: ['三传合成水局，事多流动，宜顺不宜阻'],
  稼穑: ['三传皆土，事沉而慢，关乎田宅'],
}

const stages = [
  ['初传', '事情的开头'],
  ['中传', '中途'],
  ['末传', '收场时'],
]

/** The sign of the subject (类神), where it is among the three transmissions. */
function readSign({ sanchuan }: DaliurenChart, subject: Subject): Sign {
  const kin = subject === 'health' ? '官鬼' : subjectKin[subject]
  if (!kin && subject !== 'love') return [0, '所问不另取类神', '以末传与日干的生克定归宿']
  const sign = kin ?? '六合、天后或青龙'
  const index = sanchuan.findIndex(({ qin, jiang }) => (kin ? qin === kin : '合后青'.includes(jiang)))
  const isSolid = index >= 0 && !sanchuan[index].kong
  const ground = `类神是${sign}，${index < 0 ? '不入三传' : `见于${stages[index][0]}${sanchuan[index].zhi}${isSolid ? '' : '而落空'}`}`
  if (subject === 'health')
    return isSolid
      ? [-1, ground, `病象是实的，传统上对应${elementNatures[elementOf(sanchuan[index].zhi)].organs}`]
      : [1, ground, '病气不实，重在调养']
  return isSolid
    ? [1, ground, `所求在${stages[index][1]}就有着落`]
    : [-1, ground, '所求眼下没有现成的着落，要多费一番周折']
}

export const writeDaliuren: Writer<DaliurenChart> = ({ chart, body, reportType }) => {
  const { sanchuan, sike, keti, sizhu, ming } = chart
  const { subject, asked, matter } = readQuestion(body, reportType)
  const { day, month } = sizhu
  const meet = (branch: string, wording?: 1 | 2) => weighBond(elementOf(day.gan), elementOf(branch), wording)
  const [first, , last] = sanchuan
  const sign = readSign(chart, subject)
  const isKind = sanchuan.filter(({ jiang }) => findGeneral(jiang).isKind).length >= 2
  const above = meet(sike[0].shang)
  const ending: Claim = last.kong
    ? [`末传${last.zhi}旬空`, '结局不实，好事防落空，忧事也会散']
    : [`末传${last.zhi}${meet(last.zhi).towards('日干')}`, `归根到底，${meet(last.zhi, 2).says}`]
  const verdict = judge(subject, [
    sign,
    [last.kong ? 0 : meet(last.zhi).score, ...ending],
    [Math.sign(above.score), `干上见${sike[0].shang}，${above.towards('日干')}`, above.says],
    isKind ? [1, '三传多乘吉将', '路上有人照应'] : [-1, '三传多乘凶将', '路上多有牵绊'],
  ])
  const [ground, outcome] = verdict.claim
  const isQuick = isInSeason(getMonthState(month.zhi, elementOf(first.zhi)))
  const timing: Claim = [
    `初传${first.zhi}在${month.zhi}月${isQuick ? '得' : '不得'}时${first.kong ? '，又逢旬空' : ''}`,
    `${isQuick && !first.kong ? '发动得快' : '发动得慢'}，逢${first.zhi}的日月见动静，逢${last.zhi}的日月见结果`,
  ]
  const hexagram = lessonKinds[keti[0]]?.[1]
  const overLife = ming && chart.tianPan[ming.nianming[1]]

  return {
    school: '大六壬',
    summary: `${verdict.claim.join('：')}。`,
    provenance: toProvenance({
      所问: matter,
      时间: describeMoment(chart.date),
      四柱: Object.values(sizhu).map(describePair).join(' '),
      月将: chart.yuejiang.zhi + chart.yuejiang.name,
      贵人: `${chart.guiren.isDay ? '昼' : '夜'}贵${chart.guiren.zhi}，${chart.guiren.shun ? '顺' : '逆'}行`,
      旬空: chart.kongwang,
    }),
    details: [
      `四课：${sike.map(({ shang, xia }) => `${shang}加${xia}`).join('，')}。`,
      `取传：${unstop(chart.quKeNote)}。`,
    ],
    debate: {
      topic: '轻重：看课体，还是看三传',
      verdict: `课体定基调，以末传${last.zhi}定归宿。`,
      reason: `同是${keti[0]}课，吉凶也不相同；这一课${ending[0]}。`,
      agreed: `初传是${first.zhi}，事情从它发端。`,
      others: [
        ['重天将的讲法', `先看初传所乘的${findGeneral(first.jiang).name}；贵人的起法不同，天将也会不同。`],
        ['重年命的讲法', overLife ? `以本命上神${overLife}修正吉凶。` : '须有问事人的生年，才能定到个人。'],
      ],
    },
    chapters: [
      {
        title: '课体与彼此',
        points: [keti.join('、'), `干上${sike[0].shang}，支上${sike[2].shang}`],
        claims: [
          ...keti.map((name): Maybe<Claim> => lessonKinds[name] && [`课名${name}`, lessonKinds[name][0]]),
          [
            `日干${day.gan}是你，干上见${sike[0].shang}，${meet(sike[0].shang).towards('日干')}`,
            `眼下${meet(sike[0].shang).says}`,
          ],
          [
            `日支${day.zhi}是事与对方，支上${sike[2].shang}乘${findGeneral(sike[2].jiang).name}`,
            `那一边${findGeneral(sike[2].jiang).brings}`,
          ],
          overLife && [
            `本命${ming.nianming}，上见${overLife}，${meet(overLife).towards('日干')}`,
            `单就你个人而言，${meet(overLife, 1).says}`,
          ],
        ],
        teaching: ['干为我，支为彼；上神加在谁的头上，就是谁眼前的遭遇。', `${describePair(day)}日`, keti[0]],
        cites: [hexagram && citeChanges(hexagram, 'image', `${keti[0]}课取象于${hexagram}`)],
        asks: [
          [
            `为什么是${keti[0]}课？`,
            `${unstop(chart.quKeNote)}。${lessonKinds[keti[0]]?.[0] ?? '课名由取传的方法而来'}。`,
          ],
        ],
      },
      {
        title: '三传与成败',
        about: subject,
        points: [sanchuan.map(({ qin }) => qin).join(' → '), outcome],
        claims: [
          ...sanchuan.map(
            ({ zhi, qin, jiang, kong }, index): Claim => [
              `${stages[index][0]}${zhi}是${qin}，乘${findGeneral(jiang).name}${kong ? '，旬空' : ''}`,
              `${stages[index][1]}关乎${kinMatters[qin]}，${findGeneral(jiang).brings}${kong ? '，只是多半有名无实' : ''}`,
            ],
          ),
          [`${asked}，${sign[1]}`, sign[2]],
          ending,
          verdict.claim,
        ],
        teaching: [
          '初传发端，中传移易，末传归结；所问的类神入传而不空，事情才有着落。',
          ...sanchuan.map(({ zhi }, index) => stages[index][0] + zhi),
        ],
        asks: [['这件事到底成不成？', `我的看法是${outcome}。${ground}。`]],
      },
      { title: '应期', about: 'timing', points: [`起于${first.zhi}，结于${last.zhi}`], claims: [timing] },
      adviseOn(subject, verdict, []),
    ],
    limits: '同一时辰起的课是一样的，分别全在所问之事与年命。月将、贵人的取法不同，断语也会不同。',
    view: drawBoard(chart),
  }
}

const drawBoard = (chart: DaliurenChart): DaliurenChartView => ({
  siKe: chart.sike.map(({ shang, xia }, index) => ({ label: `${'一二三四'[index]}课`, shang, xia })),
  sanChuan: chart.sanchuan.map(({ zhi, dun, qin, jiang, kong }, index) => ({
    ...{ label: stages[index][0], zhi, dunGan: dun, liuQin: qin, isKong: kong },
    tianJiang: findGeneral(jiang).name,
  })),
  keti: chart.keti.map((name) => ({ name })),
  pan: earthlyBranches.map((zhi) => ({
    ...{ zhi, tianJiang: chart.jiangPan[zhi], tianPan: chart.tianPan[zhi], dunGan: chart.dunPan[zhi] },
    isKong: chart.kongwang.includes(chart.tianPan[zhi]),
  })),
})
