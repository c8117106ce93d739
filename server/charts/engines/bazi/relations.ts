import type { ServerRelations } from '@/charts/bazi/serverChart'
import type { StemBranch } from '@/charts/calendar/stemsBranches'

const stemCombinations = ['甲己合土', '乙庚合金', '丙辛合水', '丁壬合木', '戊癸合火']
const triads = ['申子辰三合水局', '巳酉丑三合金局', '寅午戌三合火局', '亥卯未三合木局']
const seasons = ['亥子丑三会水局', '申酉戌三会金局', '巳午未三会火局', '寅卯辰三会木局']
const combinations = ['子丑合土', '寅亥合木', '卯戌合火', '辰酉合金', '巳申合水', '午未合土']
const clashes = ['子午冲', '丑未冲', '寅申冲', '卯酉冲', '辰戌冲', '巳亥冲']
const harms = ['子未害', '丑午害', '寅巳害', '卯辰害', '申亥害', '酉戌害']
const fullPunishments = ['寅巳申三刑', '丑戌未三刑']
const punishments = ['寅巳刑', '巳申刑', '寅申刑', '丑戌刑', '戌未刑', '丑未刑', '子卯刑']
const selfPunishments = ['辰辰自刑', '午午自刑', '酉酉自刑', '亥亥自刑']
const hiddenCombinations = ['寅丑暗合', '卯申暗合', '午亥暗合']
const breaks = ['子酉破', '卯午破', '辰丑破', '未戌破', '寅亥破', '巳申破']
const hiddenEnds = ['寅酉绝', '卯申绝', '午亥绝', '子巳绝']

/** What the stems and branches of the four pillars do to each other. */
export function findRelations(pillars: StemBranch[]): ServerRelations {
  const stems = pillars.map(({ gan }) => gan)
  const branches = pillars.map(({ zhi }) => zhi)

  const withBranches = (texts: string[], count: number) =>
    texts.filter((text) => holds(branches, text, count))

  const full = withBranches(fullPunishments, 3)
  return {
    ganHe: stemCombinations.filter((text) => holds(stems, text, 2)),
    sanHe: withBranches(triads, 3),
    sanHui: withBranches(seasons, 3),
    liuChong: withBranches(clashes, 2),
    liuHe: withBranches(combinations, 2),
    liuHai: withBranches(harms, 2),
    sanXing: [
      ...full,
      ...withBranches(punishments, 2).filter((pair) => !full.some((text) => text.includes(pair[0]))),
    ],
    ziXing: selfPunishments.filter((text) => branches.filter((branch) => branch === text[0]).length > 1),
    anHe: withBranches(hiddenCombinations, 2),
    xiangPo: withBranches(breaks, 2),
    anJue: withBranches(hiddenEnds, 2),
  }
}

/** Whether the first characters of the text are all there. */
const holds = (characters: string[], text: string, count: number) =>
  [...text.slice(0, count)].every((character) => characters.includes(character))
