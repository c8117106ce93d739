import type { ServerPillarKey } from '@/charts/bazi/serverChart'
import { branchAt, earthlyBranches, heavenlyStems, type StemBranch } from '@/charts/calendar/stemsBranches'

// After 三命通会. A list has one entry for each stem or branch that the star is counted from.

/** Branches by the day stem and by the year stem. */
const byStem = {
  天乙贵人: '丑未 子申 亥酉 亥酉 丑未 子申 丑未 午寅 卯巳 卯巳',
  太极贵人: '子午 子午 卯酉 卯酉 辰戌丑未 辰戌丑未 寅亥 寅亥 巳申 巳申',
  文昌贵人: '巳 午 申 酉 申 酉 亥 子 寅 卯',
  国印贵人: '戌 亥 丑 寅 丑 寅 辰 巳 未 申',
}

/** Branches by the day stem alone. 羊刃 stands one branch after 禄神, 金舆 two. */
const byDayStem = {
  禄神: '寅 卯 巳 午 巳 午 申 酉 亥 子',
  羊刃: '卯 辰 午 未 午 未 酉 戌 子 丑',
  金舆: '辰 巳 未 申 未 申 戌 亥 丑 寅',
}

/** Branches by the triad of the year branch and of the day branch: 申子辰, 巳酉丑, 寅午戌, 亥卯未. */
const byTriad = {
  将星: '子 酉 午 卯',
  华盖: '辰 丑 戌 未',
  驿马: '寅 亥 申 巳',
  桃花: '酉 午 卯 子',
  劫煞: '巳 寅 亥 申',
  亡神: '亥 申 巳 寅',
}

/** Branches by the year branch. */
const byYearBranch = {
  红鸾: '卯 寅 丑 子 亥 戌 酉 申 未 午 巳 辰',
  天喜: '酉 申 未 午 巳 辰 卯 寅 丑 子 亥 戌',
  孤辰: '寅 寅 巳 巳 巳 申 申 申 亥 亥 亥 寅',
  寡宿: '戌 戌 丑 丑 丑 辰 辰 辰 未 未 未 戌',
}

/** Stems, or branches, by the month branch. */
const byMonthBranch = {
  天德贵人: '巳 庚 丁 申 壬 辛 亥 甲 癸 寅 丙 乙',
  月德贵人: '壬 庚 丙 甲 壬 庚 丙 甲 壬 庚 丙 甲',
}

const dayPillars = {
  魁罡: '庚辰 庚戌 壬辰 戊戌',
  十恶大败: '甲辰 乙巳 丙申 丁亥 戊戌 己丑 庚辰 辛巳 壬申 癸亥',
  阴差阳错: '丙子 丁丑 戊寅 辛卯 壬辰 癸巳 丙午 丁未 戊申 辛酉 壬戌 癸亥',
}

/** 戊寅 in spring, 甲午 in summer, 戊申 in autumn, 甲子 in winter, by the month branch. */
const pardonDays = '甲子 甲子 戊寅 戊寅 戊寅 甲午 甲午 甲午 戊申 戊申 戊申 甲子'

/** The stars that stand at the four pillars. */
export function findShenSha(
  pillars: Record<ServerPillarKey, StemBranch>,
): { pillar: ServerPillarKey; name: string }[] {
  const { nian, yue, ri } = pillars
  const found: { pillar: ServerPillarKey; name: string }[] = []
  const keys = ['nian', 'yue', 'ri', 'shi'] as const

  function add(name: string, places: string, from?: StemBranch) {
    for (const pillar of keys) {
      const { gan, zhi } = pillars[pillar]
      const stands = places.includes(zhi) || places.includes(gan)
      const isKnown = found.some((star) => star.pillar === pillar && star.name === name)
      if (stands && pillars[pillar] !== from && !isKnown) found.push({ pillar, name })
    }
  }

  const stemOf = ({ gan }: StemBranch) => heavenlyStems.indexOf(gan)
  const branchOf = ({ zhi }: StemBranch) => earthlyBranches.indexOf(zhi)
  const entry = (list: string, index: number) => list.split(' ')[index]

  for (const [name, list] of Object.entries(byMonthBranch)) add(name, entry(list, branchOf(yue)))
  for (const [name, list] of Object.entries(byStem))
    for (const pillar of [ri, nian]) add(name, entry(list, stemOf(pillar)))
  for (const [name, list] of Object.entries(byDayStem)) add(name, entry(list, stemOf(ri)))
  for (const [name, list] of Object.entries(byTriad))
    for (const pillar of [nian, ri]) add(name, entry(list, branchOf(pillar) % 4), pillar)
  for (const [name, list] of Object.entries(byYearBranch)) add(name, entry(list, branchOf(nian)), nian)
  add('天医', branchAt(branchOf(yue) - 1))

  const day = ri.gan + ri.zhi
  if (day === entry(pardonDays, branchOf(yue))) found.push({ pillar: 'ri', name: '天赦日' })
  for (const [name, days] of Object.entries(dayPillars))
    if (days.includes(day)) found.push({ pillar: 'ri', name })
  return found
}
