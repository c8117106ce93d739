import { describeLunarDate, describeMoment } from '@server/charts/engines/momentTexts'
import { readMoment } from '@server/charts/engines/parameters'
import { elementNatures, weighBond } from '@server/charts/judgement/elements'
import { subjectKin } from '@server/charts/judgement/kin'
import { readQuestion } from '@server/charts/judgement/subjects'
import { type Claim, judge } from '@server/charts/judgement/verdict'
import { xiaoliurenPalaceElements } from '@/charts/xiaoliuren/palaces'
import {
  xiaoliurenBeastTexts,
  xiaoliurenCombinationTexts,
  xiaoliurenPalaceTexts,
} from '@/charts/xiaoliuren/palaceTexts'
import type { XiaoliurenChart } from '@/charts/xiaoliuren/xiaoliurenChart'
import { adviseOn } from './advice'
import { toProvenance, unstop, type Writer } from './reading'

const palaceNatures: Record<string, { luck: number; says: string; pace: string }> = {
  大安: { luck: 1, says: '安稳少变，照常做去便好', pace: '不快，但靠得住' },
  留连: { luck: -1, says: '拖延纠缠，一时难了', pace: '比预想的迟，要催' },
  速喜: { luck: 1, says: '有好消息，而且来得快', pace: '就在近日，宜趁热' },
  赤口: { luck: -1, says: '易起口舌，话要说得软', pace: '来得突然，先有一番争执' },
  小吉: { luck: 1, says: '有人相助，小有所得', pace: '不久便有人带话来' },
  空亡: { luck: -1, says: '音信稀少，容易落空', pace: '一时等不到，不必空守' },
}

export const writeXiaoliuren: Writer<XiaoliurenChart> = ({ chart, body, reportType }) => {
  const { subject, asked, matter } = readQuestion(body, reportType)
  const [first, middle, last] = [chart.monthPalace, chart.dayPalace, chart.hourPalace].map(
    (place) => chart.palaces[place],
  )
  const natureOf = ({ name }: typeof last) => palaceNatures[name]
  const kin = subject === 'health' ? '官鬼' : subjectKin[subject]
  const use = chart.palaces.find(({ qin }) => qin === kin)
  const element = xiaoliurenPalaceElements[last.name]
  const bond = weighBond(element, xiaoliurenPalaceElements[(use ?? middle).name])
  const isOnTheWay = subject !== 'arrival' || last.name !== '大安' // the old verse: "行人身未动"
  // The palace of the hour decides, as in the verses that the page shows.
  const verdict = judge(subject, [
    isOnTheWay
      ? [3 * natureOf(last).luck, `时宫落在${last.name}`, natureOf(last).says]
      : [-3, '时宫落在大安', '人还没有动身'],
    [natureOf(middle).luck, `日宫是${middle.name}`, natureOf(middle).says],
  ])
  const [ground, outcome] = verdict.claim
  const sign: Claim = !use
    ? [
        `${asked}，${kin ? `六宫不见${kin}，改` : ''}以日宫${middle.name}为事，${bond.towards('时宫')}`,
        bond.says,
      ]
    : subject === 'health'
      ? [
          `${asked}，官鬼在${use.name}宫`,
          `传统上对应${elementNatures[xiaoliurenPalaceElements[use.name]].organs}，可多留意`,
        ]
      : [`${asked}，${kin}在${use.name}宫${use.starKong ? '，旬空' : ''}`, `这件事本身${natureOf(use).says}`]
  const moment = readMoment(body)
  const path = [first, middle, last].map(({ name }) => name)

  return {
    school: '小六壬',
    summary: `${verdict.claim.join('：')}。`,
    provenance: toProvenance({
      所问: matter,
      时间: describeMoment(moment),
      起法: Array.isArray(body.numbers)
        ? `报数 ${body.numbers.join('、')}`
        : `农历${describeLunarDate(moment)}${last.zhi}时`,
      三宫: path.join(' → '),
    }),
    details: chart.palaces.map(
      ({ name, gan, zhi, qin, liushen, markers }) =>
        `${name}：${[gan + zhi, qin, liushen, ...markers].join('，')}。`,
    ),
    debate: {
      topic: '断法：只看落宫，还是三宫合看',
      verdict: `以${last.name}为主，${middle.name}为辅。`,
      reason: `时宫是结果，日宫是来路，两宫${natureOf(middle).luck === natureOf(last).luck ? '吉凶一致，可以说得肯定些' : '吉凶不一，说明中途有转折'}。`,
      agreed: `最后落在${last.name}。`,
      others: [
        ['民间掐指', `只凭${last.name}一宫的歌诀下断。`],
        ['排六亲的讲法', `以时宫的${last.zhi}为自身，排出六亲六神，逐宫细看。`],
      ],
    },
    chapters: [
      {
        title: '三宫的来去',
        points: [path.join(' → ')],
        claims: [
          [`月宫${first.name}是起因`, `起初${natureOf(first).says}`],
          [
            `日宫${middle.name}是经过`,
            middle === first ? '中途仍是这个样子' : `中途${natureOf(middle).says}`,
          ],
          [`时宫${last.name}是结果`, `到头来${natureOf(last).says}`],
          [
            `${middle.name}加${last.name}`,
            `合断为“${xiaoliurenCombinationTexts[`${middle.name}+${last.name}`].split('，').slice(0, 2).join('，')}”`,
          ],
        ],
        teaching: [xiaoliurenPalaceTexts[last.name].jue, `时宫${last.name}`],
        asks: [[`${last.name}是什么意思？`, `${last.name}${xiaoliurenPalaceTexts[last.name].meta}`]],
      },
      {
        title: '所问与成败',
        about: subject,
        points: [outcome],
        claims: [
          verdict.claim,
          sign,
          [`自身临${last.liushen}`, unstop(xiaoliurenBeastTexts[last.liushen].split('。')[1])],
          last.starKong && [`自身${last.zhi}旬空`, '主意还没定，或是力气还没用上'],
          last.markers.includes('贵') && ['自身带贵人', '开口求助会有回应'],
        ],
        teaching: ['时宫为自身，再按所问取六亲：求职看官鬼，求财看妻财，文书看父母。', `自身${last.zhi}`],
        asks: [['这件事到底成不成？', `我的看法是${outcome}。${ground}。`]],
      },
      {
        title: '迟速',
        about: 'timing',
        points: [natureOf(last).pace],
        claims: [
          [
            `结果落在${last.name}，属${element}`,
            `${natureOf(last).pace}；远则看${elementNatures[element].months}`,
          ],
        ],
      },
      adviseOn(subject, verdict, []),
    ],
    limits: '小六壬只有六宫，是问眼前小事的简法；重大的决定，不宜只凭一课。',
  }
}
