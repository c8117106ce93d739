import { computePillars } from '@server/charts/engines/chartMoment'
import { weighLine } from '@server/charts/engines/liuyaoReading'
import { describeMoment } from '@server/charts/engines/momentTexts'
import { arrangeHexagram, findHiddenLines } from '@server/charts/engines/najia'
import { type Parameters, readMoment } from '@server/charts/engines/parameters'
import { clashOf, combinationOf, elementSteps } from '@/charts/calendar/stemsBranches'
import { lineNames } from '@/charts/hexagrams/hexagrams'
import { trigramElements } from '@/charts/hexagrams/trigrams'
import type { LiuyaoChart } from '@/charts/liuyao/liuyaoChart'
import type { LiuyaoChartView } from '@/charts/reports/chartViews'
import { citeChanges, elementNatures, weighBond } from './elements'
import { kinMatters, subjectKin } from './kin'
import { type Claim, toProvenance, unstop, type Writer } from './reading'
import { adviseOn, readQuestion, type Subject, sayOutlook, toOutlook } from './subjects'

const spiritMoods: Record<string, string> = {
  青龙: '事带喜气',
  朱雀: '事在言语文书上',
  勾陈: '事有牵连，走得慢',
  螣蛇: '心里多疑虑',
  白虎: '来势急而硬',
  玄武: '有没摆上台面的情形',
}

/** The six lines and those hidden under them, each weighed by month and day. */
function weighLines({ chart }: LiuyaoChart, body: Parameters) {
  const moment = readMoment(body)
  const pillars = computePillars({ clock: moment, local: moment })
  const arrange = (part: 'benYao' | 'bianYao', palace?: string) =>
    arrangeHexagram(
      chart.lines.map((line) => line[part] === 'yang'),
      palace,
    )
  const ben = arrange('benYao')
  const bian = arrange('bianYao', ben.palace)
  const lines = chart.lines.map(({ position, liushen, shiying, movingMark }, i) => ({
    ...{ ...ben.lines[i], position, liushen, shiying, name: lineNames[i] },
    ...{ isMoving: Boolean(movingMark), isHidden: false },
    ...weighLine(ben.lines[i], pillars, movingMark ? bian.lines[i] : undefined),
  }))
  const hidden = findHiddenLines(ben).flatMap((line, i) =>
    line
      ? [{ ...lines[i], ...line, ...weighLine(line, pillars), shiying: '', isMoving: false, isHidden: true }]
      : [],
  )
  return { lines, hidden, self: lines[ben.shi - 1], other: lines[ben.ying - 1] }
}
type Lines = ReturnType<typeof weighLines>
type Line = Lines['self']

/** Of two lines of one kin the moving one is taken, then one at 世 or 应, then the stronger. */
function chooseUse({ lines, hidden, self, other }: Lines, subject: Subject): Line {
  const kin = subjectKin[subject]
  if (!kin) return subject === 'health' ? self : other
  const rank = (line: Line) => 100 * Number(line.isMoving) + 20 * line.shiying.length + line.strength
  const shown = lines.filter(({ relative }) => relative === kin).sort((one, next) => rank(next) - rank(one))
  return shown[0] ?? hidden.find(({ relative }) => relative === kin)!
}

function readTiming({ zhi, element, isVoid, isHidden, isMoving, strength }: Line): Claim {
  if (isHidden) return [`用神${zhi}${element}伏而不现`, `要等${zhi}日或${zhi}月把它引出来`]
  if (isVoid) return [`用神${zhi}${element}旬空`, `出旬逢${zhi}，或逢${clashOf(zhi)}冲空的日子，才见实信`]
  if (strength < 0) return [`用神${zhi}${element}气弱`, `须等它得令，即${elementNatures[element].months}`]
  return isMoving
    ? [`用神${zhi}${element}发动`, `动而逢值逢合，应在${zhi}或${combinationOf(zhi)}的日月`]
    : [`用神${zhi}${element}安静`, `静而逢值逢冲，应在${zhi}或${clashOf(zhi)}的日月`]
}

/** By the steps from a moving line's element to that of the useful one. */
const moves = [
  [1, '与用神同气，来帮衬'],
  [2, '是原神，动来生用，有人推你一把'],
  [-2, '是忌神，动来克用，阻力从这里来'],
  [0, '受用神所克，碍不了大局'],
  [-1, '泄用神之气，是分心耗力之处'],
] as const

export const writeLiuyao: Writer<LiuyaoChart> = ({ chart: answer, body, reportType }) => {
  const { chart, ganzhi, keyNotes } = answer
  const { subject, asked, matter } = readQuestion(body, reportType)
  const board = weighLines(answer, body)
  const { self, other, lines } = board
  const use = chooseUse(board, subject)
  const useName = subjectKin[subject] ?? `${use.shiying}爻`
  const moving = lines.filter(({ isMoving }) => isMoving)
  const movers = moving
    .filter((line) => line !== use)
    .map((line) => ({ line, move: moves[elementSteps(line.element, use.element)] }))
  const bond = weighBond(self.element, use.element)
  const strength = Math.max(-2, Math.min(2, use.strength)) - Number(use.isVoid) - Number(use.isHidden)
  const outlook = toOutlook(
    movers.reduce((sum, { move }) => sum + move[0], strength + (use === self ? 0 : Math.sign(bond.score))),
  )
  const state: Claim = [
    use.text,
    use.strength > 0
      ? '用神有气，事情有根基'
      : use.strength < 0
        ? '用神乏力，条件还不够'
        : '用神不旺不衰，要看有没有外力',
  ]
  const notes = keyNotes.filter(({ label }) => ['六冲', '六合', '游魂', '归魂'].includes(label))
  const illness = subject === 'health' && lines.find(({ relative }) => relative === '官鬼')

  return {
    school: '纳甲筮法',
    summary: `${answer.jieGua.title}，${useName}${use.zhi}${use.element}${use.isHidden ? '伏藏' : ['少力', '平平', '有气'][Math.sign(use.strength) + 1]}：${sayOutlook(subject, outlook)}。`,
    provenance: toProvenance({
      所问: matter,
      时间: describeMoment(readMoment(body)),
      干支: Object.values(ganzhi).join(' '),
      旬空: answer.kongwang.day,
    }),
    details: lines.toReversed().map(({ name, liushen, text }) => `${name}${liushen}：${text}。`),
    debate: {
      topic: '断法：看用神，还是看爻辞',
      verdict: `以${use.name}${useName}的旺衰为准。`,
      reason: `${asked}。卦是按纳甲装的，就按月建、日辰与动爻的生克来断。`,
      agreed: `本卦是${chart.benName}，${moving.length ? `${moving.map(({ name }) => name).join('、')}发动` : '六爻安静'}。`,
      others: [
        [
          '义理一派',
          moving.length === 1
            ? `一爻变，只读${moving[0].name}的爻辞，不论五行。`
            : '依变爻的多少取卦辞或爻辞，不论五行。',
        ],
        ['重卦身的讲法', `先看卦身${chart.guashen}，以定事情有无头绪。`],
      ],
    },
    chapters: [
      {
        title: '卦象与世应',
        points: [`${chart.palace}宫${chart.seqLabel}`, `${self.relative}持世`],
        claims: [
          [`世爻在${self.name}，${self.relative}持世`, `你此刻挂心的是${kinMatters[self.relative]}`],
          [`世爻${self.text}`, self.strength > 0 ? '自己这边有力气，担得起' : '自己这边底气不足，宜借力'],
          [
            `应爻${other.zhi}${other.element}，${weighBond(self.element, other.element).towards('世爻')}`,
            `就对方与外部而言，${weighBond(self.element, other.element, 1).says}`,
          ],
          ...notes.map(({ label, text }): Claim => [`此卦是${label}卦`, unstop(text)]),
        ],
        cites: [citeChanges(chart.benName, 'judgment', `本卦${chart.benName}`)],
        asks: [
          [
            `${self.relative}持世是什么意思？`,
            `世爻是你自己，它是${self.relative}，说明${kinMatters[self.relative]}正压在心上；又临${self.liushen}，${spiritMoods[self.liushen]}。`,
          ],
        ],
      },
      {
        title: '用神与成败',
        about: subject,
        points: [`取${useName}为用`, sayOutlook(subject, outlook)],
        claims: [
          [asked, `取${useName}为用神，${use.isHidden ? `卦中不见，伏在${use.name}之下` : `在${use.name}`}`],
          state,
          [`用神临${use.liushen}`, spiritMoods[use.liushen]],
          use === self
            ? subject !== 'health' && ['用神持世', '事情就在自己手里']
            : [`用神${bond.towards('世爻')}`, bond.says],
          illness && [
            `官鬼${illness.zhi}${illness.element}是病，${illness.strength > 0 ? '有气' : '无力'}`,
            `传统上对应${elementNatures[illness.element].organs}，${illness.strength > 0 ? '不可拖延' : '来势不重'}`,
          ],
        ],
        teaching: [
          '用神得月建、日辰生扶为旺，受克、旬空、月破为衰；旺则事有可为。',
          `月建${ganzhi.month[1]}`,
          `日辰${ganzhi.day[1]}`,
        ],
        asks: [['这件事到底成不成？', `我的看法是${sayOutlook(subject, outlook)}。${state.join('：')}。`]],
      },
      {
        title: '动变与应期',
        about: 'timing',
        points: [moving.length ? `变为${chart.bianName}` : '六爻安静'],
        claims: [
          !moving.length && ['六爻都不动', '局面一时不会自己改变，只看用神何时得力'],
          ...movers.map(
            ({ line, move }): Claim => [
              `${line.name}${line.relative}${line.zhi}${line.element}发动`,
              `${move[1]}，事关${kinMatters[line.relative]}`,
            ],
          ),
          readTiming(use),
        ],
        teaching: [
          '动爻能生克静爻。应期取用神的病处：空待填实，伏待引出，衰待生旺。',
          `用神${use.zhi}${use.element}`,
        ],
        cites: moving
          .slice(0, 2)
          .map(({ position, name }) => citeChanges(chart.benName, position, `${name}发动`)),
        asks: [['大概什么时候有消息？', `${readTiming(use).join('，')}。`]],
      },
      {
        ...adviseOn(subject, outlook, `合看${useName}的旺衰与动爻的生克`, [
          self.isVoid && ['世爻旬空', '你自己还没拿定主意，先问清自己要什么'],
        ]),
        cites: [citeChanges(chart.bianName, 'image', `${moving.length ? '变' : '本'}卦${chart.bianName}`)],
      },
    ],
    limits: '一卦只答一事。用神是按所问的字面取的，若是替别人问，须按那人与你的关系另取。',
    view: drawBoard(answer),
  }
}

const drawBoard = ({ chart, keyNotes }: LiuyaoChart): LiuyaoChartView => ({
  ...{
    benName: chart.benName,
    bianName: chart.bianName,
    palace: chart.palace,
    guashen: chart.guashen,
    keyNotes,
  },
  palaceWuXing: trigramElements[chart.palace],
  isStatic: chart.lines.every(({ movingMark }) => !movingMark),
  lines: chart.lines.toReversed().map(({ position, liushen, movingMark, shiying, bianLiuqin, ...line }) => ({
    ...{ position, liushen, movingMark, shiying, bianLiuqin, posName: lineNames[position - 1] },
    ...{ liuqin: line.benLiuqin, najia: line.benGan, bianNajia: line.bianGan },
    yang: line.benYao === 'yang',
    moving: Boolean(movingMark),
    fushen: line.fushen && `伏神${line.fushen}`,
  })),
})
