import { castBirthPillars } from '@server/charts/engines/bazi/castBazi'
import { matchPillars } from '@server/charts/engines/hepan/castHepan'
import { sceneAdvice } from '@server/charts/engines/hepan/sayings'
import type { Parameters } from '@server/charts/engines/parameters'

interface Reading {
  /** What on the two charts this is judged by. */
  basis: string
  high: string
  middle: string
  low: string
}

/** By the keys of the engine's aspects. */
const readings: Record<string, Reading> = {
  root: {
    basis: '年柱是一个人的来处，两年相参，看的是家门与根底。',
    high: '你们的根气相亲，初见便少生分；谈起各自的家人与旧事，常有「原来你也如此」之感，长辈那一关也较易通过。',
    middle:
      '你们的来处各有风景，既不格外相牵，也不相妨。两家的礼数与习惯需要彼此讲给对方听，讲得多了，便成了共同的家风。',
    low: '你们自小习以为常的规矩颇有出入，过节回谁家、人情怎样往来，容易各执一端。分歧多在两家之间，不必算到两人头上。',
  },
  temper: {
    basis: '日干是本人，两干相见，看的是脾气与心思。',
    high: '你们一个起头，另一个便接得住，许多话不必说完。这份默契难得，只是别因为「你该懂我」而省了该说的那一句。',
    middle: '你们各有主见，大处想得到一起，小处快慢不同。谁更在意一件事，便由谁多拿主意，争执会少去大半。',
    low: '你们都不肯轻易退让，一方的关心，到另一方耳中容易成了管束。先问对方想要的是办法还是陪伴，再开口不迟。',
  },
  daily: {
    basis: '日支是夫妻宫，两宫相对，看的是柴米起居。',
    high: '同在一个屋檐下是你们的长处：作息与口味容易磨到一处，即便各做各的事，也觉得安稳，日子越平常越见情分。',
    middle:
      '起居之间没有大的抵触，却也不会自己生出滋味。家务分明些，每周留一顿不看手机的饭，平淡便不至于变成冷淡。',
    low: '小别时想念，朝夕相对却易为琐事起火。这是距离的功课，与情意深浅无关：给彼此留一个可以关上门的角落。',
  },
  balance: {
    basis: '把两人的八个字合在一处，看五行是否各补所缺。',
    high: '一方所欠，恰是另一方所余。一个犹豫时另一个能决断，一个急进时另一个肯守成，两人同行比各自独行周全。',
    middle: '你们有相补之处，也有同样薄弱的一环。顺境里不觉得，遇到两人都不擅长的事，宜早些请教旁人。',
    low: '你们的长处相近，短处也相近，兴头来时一同上头，泄气时又一同泄气。大的决定不妨隔一夜，再听听局外人的话。',
  },
  future: {
    basis: '月柱主行事，时柱主晚景与子女，两处合看，是往后的日子。',
    high: '越往后走，你们的步调越齐。置业、养育、奉老这些长远的事，容易商量出同一个答案，是后劲足的一对。',
    middle:
      '前路大体平顺，只是两人心里的时间表未必相同。何时安家、是否添丁，宜每年认真谈一次，免得彼此空等。',
    low: '对将来的打算，你们一个求稳，一个求变，在钱财与教养上最易显出来。先定下都不肯放弃的两三件事，其余尽可商量。',
  },
}

const bandOf = (score: number) => (score >= 78 ? 'high' : score >= 60 ? 'middle' : 'low')

/** Only conclusions: a stem, a branch or an animal would tell one of them when the other was born. */
export function writeCoupleReport(first: Parameters, second: Parameters): string {
  const { totalScore, totalBrief, aspects } = matchPillars(
    'marriage',
    castBirthPillars(first),
    castBirthPillars(second),
  )
  const weakest = aspects
    .map(({ label, score }, i) => ({ label, score, advice: sceneAdvice.marriage[i] }))
    .sort((one, other) => one.score - other.score)
    .slice(0, 2)
  return [
    '## 总评',
    `两盘合参，契合总分 **${totalScore}** 分。${totalBrief}。`,
    ...aspects.flatMap(({ key, label, score }) => [
      `## ${label} · ${score} 分`,
      readings[key].basis + readings[key][bandOf(score)],
    ]),
    '## 相处之道',
    ...weakest.map(({ label, advice }) => `**${label}**：${advice}`),
    '《周易·序卦》说：「夫妇之道不可以不久也，故受之以恒。」分数只是起点，长久在于两人日日经营。',
  ].join('\n\n')
}
