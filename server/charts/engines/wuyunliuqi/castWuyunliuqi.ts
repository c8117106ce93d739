import { describePair } from '@server/charts/engines/momentTexts'
import { type Parameters, readWholeNumber } from '@server/charts/engines/parameters'
import { findSolarTermTime, toBeijingClock } from '@/charts/calendar/solarTerms'
import {
  branchElements,
  earthlyBranches,
  elementSteps,
  heavenlyStems,
  isYang,
  pairAt,
} from '@/charts/calendar/stemsBranches'
import type { NamedQi, QiName, QiStep, WuyunliuqiChart } from '@/charts/wuyunliuqi/wuyunliuqiChart'
import { seasonalCare } from './seasonalCare'

const colours: Record<string, { color: string; soft: string }> = {
  木: { color: '#3a7350', soft: '#edf4ee' },
  火: { color: '#bd4019', soft: '#fbefe9' },
  土: { color: '#8a5a36', soft: '#f6efe8' },
  金: { color: '#876608', soft: '#f9f3df' },
  水: { color: '#2c5f8a', soft: '#ebf1f6' },
}

interface Qi {
  qi: QiName
  yinyang: string
  element: string
}

/** 三阴三阳 in the order in which the guest qi follow each other. */
const guestQi: Qi[] = [
  { qi: '风', yinyang: '厥阴', element: '木' },
  { qi: '君火', yinyang: '少阴', element: '火' },
  { qi: '湿', yinyang: '太阴', element: '土' },
  { qi: '相火', yinyang: '少阳', element: '火' },
  { qi: '燥', yinyang: '阳明', element: '金' },
  { qi: '寒', yinyang: '太阳', element: '水' },
]

/** The host qi follow the seasons, so that 相火 comes before 湿. */
const hostQi = [0, 1, 3, 2, 4, 5].map((i) => guestQi[i])

const stepNames = '初二三四五终'
const stepTerms = ['大寒', '春分', '小满', '大暑', '秋分', '小雪']

/** Of each element in excess, in want and in balance: its name and what 素问 says of the year. */
const movements: Record<string, Record<string, [name: string, trait: string]>> = {
  木: {
    太过: ['发生', '岁木太过，风气流行，脾土受邪。'],
    不及: ['委和', '岁木不及，燥乃大行，生气失应。'],
    平气: ['敷和', '敷和之纪，木德周行，阳舒阴布。'],
  },
  火: {
    太过: ['赫曦', '岁火太过，炎暑流行，肺金受邪。'],
    不及: ['伏明', '岁火不及，寒乃大行，长政不用。'],
    平气: ['升明', '升明之纪，正阳而治，德施周普。'],
  },
  土: {
    太过: ['敦阜', '岁土太过，雨湿流行，肾水受邪。'],
    不及: ['卑监', '岁土不及，风乃大行，化气不令。'],
    平气: ['备化', '备化之纪，气协天休，德流四政。'],
  },
  金: {
    太过: ['坚成', '岁金太过，燥气流行，肝木受邪。'],
    不及: ['从革', '岁金不及，炎火乃行，生气乃用。'],
    平气: ['审平', '审平之纪，收而不争，杀而无犯。'],
  },
  水: {
    太过: ['流衍', '岁水太过，寒气流行，邪害心火。'],
    不及: ['涸流', '岁水不及，湿乃大行，长气反用。'],
    平气: ['静顺', '静顺之纪，藏而勿害，治而善下。'],
  },
}

/** After 素问. A year's six steps begin with 大寒, so that the first days of January belong to the year before. */
export function castWuyunliuqi(body: Parameters): WuyunliuqiChart {
  const year = readWholeNumber(body, 'year', 1900, 2100)
  const now = readWholeNumber(body, 'now', 0, 8_640_000_000_000_000)
  const { gan, zhi } = pairAt(year - 4)

  const element = '土金水木火'[heavenlyStems.indexOf(gan) % 5]
  const heaven = (earthlyBranches.indexOf(zhi) + 1) % 6
  const [sitian, zaiquan] = [guestQi[heaven], guestQi[(heaven + 3) % 6]]
  const isHelped = element === branchElements[zhi]
  const meets = {
    heaven: element === sitian.element,
    spring: element === zaiquan.element,
    // The branches of the corners help, but make no meeting.
    branch: isHelped && !'寅申巳亥'.includes(zhi),
  }
  const stateLabel = findState(isYang(gan), element, sitian, isHelped)
  const [stateName, trait] = movements[element][stateLabel]
  const steps = castSteps(year, heaven, now)

  return {
    year,
    ganzhi: gan + zhi,
    suiyun: { info: { element, ...colours[element] }, stateLabel, stateName, trait },
    sitian: toNamed(sitian),
    zaiquan: toNamed(zaiquan),
    combinations: findCombinations(isYang(gan), meets),
    steps,
    summary: summarise(
      `${year}年${describePair({ gan, zhi })}`,
      element + stateLabel,
      sitian,
      zaiquan,
      steps,
    ),
  }
}

const nameOf = ({ qi, yinyang, element }: Qi) => yinyang + (qi.length > 1 ? qi : qi + element)

const toNamed = (qi: Qi): NamedQi => ({ name: nameOf(qi), ...colours[qi.element] })

interface Meetings {
  heaven: boolean
  spring: boolean
  branch: boolean
}

/** Excess that heaven restrains and want that finds its like are balanced. */
function findState(isExcess: boolean, element: string, sitian: Qi, isHelped: boolean): string {
  if (isExcess) return elementSteps(sitian.element, element) === 2 ? '平气' : '太过'
  return element === sitian.element || isHelped ? '平气' : '不及'
}

function findCombinations(isExcess: boolean, { heaven, spring, branch }: Meetings) {
  const combinations: WuyunliuqiChart['combinations'] = []
  if (heaven && branch)
    combinations.push({ name: '太一天符', meaning: '岁运、司天、岁支三者同气，其气最盛，宜加意调摄。' })
  else if (heaven) combinations.push({ name: '天符', meaning: '岁运与司天同气，气化偏于一端，来势较急。' })
  else if (branch) combinations.push({ name: '岁会', meaning: '岁运与岁支同气，气候平和，病多徐缓。' })
  if (spring)
    combinations.push(
      isExcess
        ? { name: '同天符', meaning: '太过之运与在泉同气，下半年其气尤显。' }
        : { name: '同岁会', meaning: '不及之运得在泉之助，下半年渐趋平和。' },
    )
  return combinations
}

function castSteps(year: number, heaven: number, now: number): QiStep[] {
  const starts = [
    ...stepTerms.map((term) => findSolarTermTime(year, term)),
    findSolarTermTime(year + 1, '大寒'),
  ]
  return hostQi.map((host, i) => {
    const guest = guestQi[(heaven + i + 4) % 6] // heaven's own qi is the third
    return {
      step: i + 1,
      label: `${stepNames[i]}之气`,
      dateRange: `${describeDate(starts[i])}（${stepTerms[i]}）至 ${describeDate(starts[i + 1])}（${stepTerms[(i + 1) % 6]}）`,
      isCurrent: now >= starts[i] && now < starts[i + 1],
      host: { qi: host.qi, ...toNamed(host) },
      guest: { qi: guest.qi, yinyang: guest.yinyang, ...toNamed(guest), ...seasonalCare[guest.qi] },
      ...relate(guest, host),
    }
  })
}

function describeDate(instant: number): string {
  const { month, day } = toBeijingClock(instant)
  return `${month}月${day}日`
}

/** The guest may rule the host; when the host rules the guest, or 相火 the seat of 君火, the order is upset. */
function relate(guest: Qi, host: Qi): Pick<QiStep, 'relation' | 'relationText'> {
  const [guestName, hostName] = [guest, host].map(nameOf)
  if (guest === host) return { relation: 'same', relationText: '客主同气，其气专一而偏盛，宜防太过。' }
  if (guest.element === host.element)
    return guest.qi === '君火'
      ? { relation: 'favourable', relationText: '君火临相火之位，君位臣则顺，气候和畅。' }
      : { relation: 'conflict', relationText: '相火临君火之位，臣位君则逆，须防骤热。' }
  return (
    [
      undefined,
      { relation: 'favourable', relationText: `客气${guestName}生主气${hostName}，相得而安。` },
      { relation: 'favourable', relationText: `客气${guestName}胜主气${hostName}，客胜为从，变而不害。` },
      { relation: 'conflict', relationText: `主气${hostName}胜客气${guestName}，主胜为逆，气候易反常。` },
      { relation: 'favourable', relationText: `主气${hostName}生客气${guestName}，相得而安。` },
    ] as const
  )[elementSteps(guest.element, host.element)]!
}

function summarise(year: string, movement: string, sitian: Qi, zaiquan: Qi, steps: QiStep[]): string {
  const upset = steps.filter(({ relation }) => relation === 'conflict').map(({ label }) => label)
  return [
    `${year}，岁运${movement}，上半年${nameOf(sitian)}司天，下半年${nameOf(zaiquan)}在泉。`,
    `上半年${seasonalCare[sitian.qi].climate}；下半年${seasonalCare[zaiquan.qi].climate}。`,
    upset.length
      ? `${upset.join('、')}客主不和，冷热易失常，起居尤宜谨慎。`
      : '六步客主大体相得，顺时调养即可。',
  ].join('')
}
