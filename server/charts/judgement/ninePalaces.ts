import {
  getMonthState,
  getVoidBranches,
  heavenlyStems,
  horseOf,
  type StemBranch,
} from '@/charts/calendar/stemsBranches'
import { palaceBranches, palaceDirections, palaceElements, palaceNames } from '@/charts/qimen/palaces'
import type { QimenPalace, QimenPillars } from '@/charts/qimen/qimenBoard'
import { entersTomb, isOppressed, isPunished } from '@/charts/qimen/qimenMarks'
import { isInSeason } from './elements'
import { type Claim, type Sign, weigh } from './verdict'

export type Palace = Pick<QimenPalace, 'index' | 'shen' | 'star' | 'men' | 'tianPan' | 'diPan'>

type Meanings = Partial<Record<string, [luck: number, says: string]>>

const doors: Meanings = {
  开门: [2, '路是通的，事情摆得上台面'],
  休门: [2, '气氛平和，求人多得照应'],
  生门: [2, '有生发之机'],
  景门: [0, '消息与文书先到，场面好看，还须落实'],
  杜门: [-1, '门路还没有打开'],
  伤门: [-1, '有争夺与损耗'],
  惊门: [-1, '多口舌与虚惊，话要留凭据'],
  死门: [-2, '局面僵住，旧路难再走通'],
}

const stars: Meanings = {
  天心: [1, '有谋略，能决断'],
  天任: [1, '肯担当，慢而稳'],
  天辅: [1, '得文教与师友之助'],
  天禽: [1, '居中持正，各方都说得上话'],
  天冲: [0, '来势快，去得也快'],
  天英: [0, '好名而性急，容易虎头蛇尾'],
  天蓬: [-1, '胆大冒险，容易失算'],
  天芮: [-1, '带着没有了结的旧毛病'],
  天柱: [-1, '多争辩，话不投机'],
}

const spirits: Meanings = {
  值符: [1, '有主事的人撑腰'],
  太阴: [1, '有人暗中相助'],
  六合: [1, '有人居间说合'],
  九天: [1, '声势大，传得远'],
  九地: [0, '根基厚，动得慢'],
  太常: [0, '照常例走，讲礼数'],
  腾蛇: [-1, '事多缠绕，说法会变'],
  白虎: [-1, '阻力来得硬'],
  勾陈: [-1, '旧事牵连，进展迟缓'],
  玄武: [-1, '有不明之处，须核实'],
  朱雀: [-1, '是非传得快，慎言'],
}

/** Of heaven stem over earth stem, the patterns that all schools name alike. */
const stemPatterns: Meanings = {
  戊丙: [2, '是“青龙返首”，有人回头相就'],
  丙戊: [2, '是“飞鸟跌穴”，事半功倍'],
  乙辛: [-2, '是“青龙逃走”，防人去财散'],
  辛乙: [-2, '是“白虎猖狂”，防争执损伤'],
  丁癸: [-2, '是“朱雀投江”，防音信沉没'],
  癸丁: [-2, '是“腾蛇夭矫”，防文书纠纷'],
  庚丙: [-1, '是“太白入荧”，防外人来争'],
  丙庚: [-1, '是“荧入太白”，来势逼人'],
  庚癸: [-1, '是“大格”，行事多阻'],
  庚壬: [-1, '是“小格”，易有迁移变动'],
  庚己: [-1, '是“刑格”，防是非'],
}

/** 甲 hides under the stem that leads its decade. */
const hidingStems: Record<string, string> = { 子: '戊', 戌: '己', 申: '庚', 午: '辛', 辰: '壬', 寅: '癸' }

export type NinePalaces = ReturnType<typeof readNinePalaces>

/** A board of any school of qimen, as its reader goes about it. */
export function readNinePalaces(palaces: Palace[], pillars: QimenPillars, lodging = 2) {
  const at = (index: number) => palaces.find((palace) => palace.index === index)!
  const voids = getVoidBranches(pillars.shi.gan, pillars.shi.zhi)
  const holds = ({ index }: Palace, branches: string[]) =>
    palaceBranches[index]!.some((one) => branches.includes(one))
  // Where the plates turn, the centre has no spirit and what stands there travels with the star of its lodging.
  const inPlay = palaces.filter(({ shen }) => shen)
  const find = (sign: string) =>
    inPlay.find(({ shen, star, men, tianPan }) =>
      [shen, star, men, tianPan].some((part) => part.includes(sign)),
    ) ?? inPlay.find(({ tianPan }) => tianPan.includes(at(lodging).diPan))!
  const shownStem = ({ gan, zhi }: StemBranch) => (gan === '甲' ? hidingStems[zhi] : gan)

  /** What a palace holds, for better and worse. `sign` is what has led there. */
  function read(palace: Palace, sign: string) {
    const { index, men, star, shen, tianPan, diPan } = palace
    const stem = heavenlyStems.includes(sign) ? sign : tianPan[0]
    const state = getMonthState(pillars.yue.zhi, palaceElements[index]!)
    const isVoid = holds(palace, voids)
    const parts: [string, [number, string] | false | undefined][] = [
      [`宫中是${men}`, doors[men]],
      [`星临${star.slice(0, 2)}`, stars[star.slice(0, 2)]],
      [`上乘${shen}`, spirits[shen]],
      [`天盘${stem}加地盘${diPan}`, stemPatterns[stem + diPan]],
      [`${men}克宫，是门迫`, isOppressed(men, index) && [-1, '好处打折，难处加重']],
      [`${stem}在此击刑`, isPunished(stem, index) && [-1, '内里别扭，易有损耗']],
      [`${stem}在此入墓`, entersTomb(stem, index) && [-1, '有力使不出']],
      [`此宫逢${voids.join('')}旬空`, isVoid && [0, '眼下还不实在，吉凶都要减半']],
      ['马星在此', holds(palace, [horseOf(pillars.shi.zhi)]) && [0, '主走动，变化来得快']],
    ]
    // A door, star or spirit says nothing about itself.
    const isOwn = (ground: string) => sign !== stem && ground.endsWith(sign)
    const signs = parts.flatMap(([ground, meaning]): Sign[] =>
      meaning && !isOwn(ground) ? [[meaning[0], ground, meaning[1]]] : [],
    )
    const inSeason: Sign[] = isInSeason(state) ? [[1, `${pillars.yue.zhi}月此宫为“${state}”`, '正得时']] : []
    const { sum, help, harm } = weigh([...signs, ...inSeason])
    const luck = isVoid ? Math.trunc(sum / 2) : sum
    return {
      ...{ palace, isVoid, state, name: palaceNames[index]!, element: palaceElements[index]! },
      direction: palaceDirections[index]!,
      branches: palaceBranches[index]!,
      luck,
      claims: signs.map(([, ...claim]): Claim => claim),
      /** What makes its luck. */
      gist: ((luck > 0 ? help : luck < 0 ? harm : undefined)?.slice(1) ?? [
        '宫中吉凶相抵',
        '看人怎么做',
      ]) as Claim,
    }
  }

  return {
    pillars,
    locate: (sign: string) => read(find(sign), sign),
    locateStem: (pillar: StemBranch) => read(find(shownStem(pillar)), shownStem(pillar)),
    /** "甲（遁于戊）" */
    nameStem: (pillar: StemBranch) => (pillar.gan === '甲' ? `甲（遁于${shownStem(pillar)}）` : pillar.gan),
    /** Of the three lucky doors, the best placed first. */
    luckyWays: () =>
      ['开门', '休门', '生门']
        .map((door) => read(find(door), door))
        .sort((one, other) => other.luck - one.luck),
    details: palaces.map(
      ({ index, shen, star, men, tianPan, diPan }) =>
        `${palaceNames[index]}：${[shen, star, men, tianPan && `天盘${tianPan}`, `地盘${diPan}`].filter(Boolean).join('，')}。`,
    ),
  }
}

/** A palace as a sign for a question. `name` is what stands in it. */
export const toSign = (name: string, palace: ReturnType<NinePalaces['locate']>): Sign => [
  Math.max(-2, Math.min(2, palace.luck)),
  `${name}落${palace.name}，${palace.gist[0]}`,
  palace.gist[1],
]

export const describePillars = (pillars: QimenPillars) =>
  Object.values(pillars)
    .map(({ gan, zhi }) => gan + zhi)
    .join(' ')

/** The sign that stands for each subject, and what it stands for. */
export const subjectSigns = {
  career: ['开门', '工作与职位'],
  wealth: ['生门', '利润与产业'],
  love: ['六合', '婚姻与媒合'],
  health: ['天芮', '病症'],
  study: ['天辅', '学业与考试'],
  lawsuit: ['开门', '裁断的人'],
  home: ['生门', '房宅'],
  travel: ['景门', '道路'],
} as const
