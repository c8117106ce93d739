import { type CharacterEntry, findCharacter } from '@server/charts/characters'
import { badParameter } from '@server/charts/engines/parameters'
import type { FiveGrids, NameCandidate, NameChar, NameScores } from '@/charts/naming/nameDetail'
import { elementOfCharacter, toneOf, withoutTone } from './characterTraits'
import { readFamilyName } from './familyNames'
import { computeGrids, judgeThreePowers } from './fiveGrids'
import { commonSince, findSource, isUnfitForNames, nameCharacters } from './nameBook'

/** A character in the place that it has in a name. */
export interface NamePart extends NameChar {
  entry: CharacterEntry
  tone: number
  /** The reading without its tone. */
  sound: string
  /** What follows the initial. */
  final: string
}

export interface ReadName {
  family: NamePart[]
  given: NamePart[]
}

/** Where a given name is not read as the dictionary's first reading. */
const givenReadings: Record<string, string> = { 朝: 'zhāo', 长: 'cháng', 晟: 'shèng', 媛: 'yuán', 兴: 'xīng' }

export function readName(family: string[], given: string[]): ReadName {
  const readings = readFamilyName(family)
  return {
    family: family.map((char, i) => toPart(char, readings[i])),
    given: given.map((char) => toPart(char, givenReadings[char])),
  }
}

const parts = new Map<string, NamePart>()

function toPart(char: string, reading?: string): NamePart {
  const known = reading ? undefined : parts.get(char)
  if (known) return known
  const entry = findCharacter(char)
  if (!entry) throw badParameter(`「${char}」未收入字典`)
  const pinyin = reading ?? entry.pinyins[0]
  const sound = withoutTone(pinyin)
  const part = {
    char,
    pinyin,
    wuxing: nameCharacters.get(char)?.element ?? elementOfCharacter(entry).element,
    strokes: entry.strokes,
    entry,
    tone: toneOf(pinyin),
    sound,
    final: sound.replace(/^(zh|ch|sh|[^aeiouü])/, ''),
  }
  if (!reading) parts.set(char, part)
  return part
}

const awkwardSounds: Record<string, string> = {
  'du zi teng': '肚子疼',
  'fan jian': '犯贱',
  'fan tong': '饭桶',
  'wei suo': '猥琐',
  'si wang': '死亡',
  'shi ti': '尸体',
  'fei wu': '废物',
  'jian ren': '贱人',
  'ben dan': '笨蛋',
  'huai dan': '坏蛋',
  'hou zi': '猴子',
  'zhu tou': '猪头',
  'bei ju': '悲剧',
  'pin qiong': '贫穷',
  'yang wei': '阳痿',
  'zao gao': '糟糕',
  'mei qian': '没钱',
  'wu neng': '无能',
  'hu li jing': '狐狸精',
  'xia liu': '下流',
  'lang fei': '浪费',
  'bian tai': '变态',
  'sha zi': '傻子',
  'du zi': '肚子',
  'wu de': '无德',
  'wu fu': '无福',
  'wu qing': '无情',
  'wu xin': '无心',
  'wu zhi': '无知',
  'jia zheng': '假证',
  'qin shou': '禽兽',
  'zhu yuan': '住院',
  'liu chan': '流产',
}

/** The word that the name, or two characters of it, sound like. */
export function findAwkwardSound(parts: NamePart[]): string | undefined {
  const sounds = parts.map(({ sound }) => sound)
  for (let start = 0; start < sounds.length; start++)
    for (const end of [start + 2, start + 3]) {
      const awkward = awkwardSounds[sounds.slice(start, end).join(' ')]
      if (awkward) return awkward
    }
}

const luckPoints: Record<string, number> = { 大吉: 4, 吉: 3, 半吉: 2, 凶: 0 }

/**
 * Each of the four is worth 30, so that a full name can have 120. The birth has no part in it: a name has the same score
 * in the list of proposals and on its own page, which is not told the birth.
 */
export function scoreName({ family, given }: ReadName, grids: FiveGrids): NameScores {
  const parts = [...family, ...given]
  const repeats = (list: unknown[]) => list.filter((item, i) => i > 0 && item === list[i - 1]).length
  const strokes = parts.map((part) => part.strokes)
  const known = given.map(({ char }) => nameCharacters.get(char))
  const poem = findSource(given.map(({ char }) => char))

  const yin =
    30 -
    4 * repeats(parts.map(({ tone }) => tone)) -
    3 * repeats(parts.map(({ final }) => final)) -
    4 * repeats(parts.map(({ sound }) => sound[0])) -
    (findAwkwardSound(parts) ? 15 : 0)
  const xing =
    30 -
    3 * repeats(parts.map(({ entry }) => entry.radical)) -
    2 * repeats(parts.map(({ entry }) => entry.structure)) -
    Math.max(0, Math.max(...strokes) - 16)
  const yi =
    20 +
    (8 * known.filter(Boolean).length) / given.length +
    (poem ? 2 : 0) -
    12 * given.filter(({ char }) => isUnfitForNames(char)).length
  const { tianGe: _, ...judged } = grids
  const li =
    8 +
    Object.values(judged).reduce((total, { luck }) => total + luckPoints[luck], 0) +
    luckPoints[judgeThreePowers(grids).sancaiLuck] * 1.5
  const within = (points: number) => Math.round(Math.min(30, Math.max(6, points)))
  return { yin: within(yin), xing: within(xing), yi: within(yi), li: within(li) }
}

export const gridsOf = ({ family, given }: ReadName) =>
  computeGrids(
    family.map(({ strokes }) => strokes),
    given.map(({ strokes }) => strokes),
  )

/** The name as lists show it. */
export function describeCandidate(name: ReadName): NameCandidate {
  const grids = gridsOf(name)
  const subScores = scoreName(name, grids)
  const parts = [...name.family, ...name.given]
  const poem = findSource(name.given.map(({ char }) => char))
  const common = name.given.filter(({ char }) => commonSince.has(char)).length
  return {
    id: parts.map(({ char }) => char).join(''),
    chars: parts.map(({ char, pinyin, wuxing, strokes }) => ({ char, pinyin, wuxing, strokes })),
    score: subScores.yin + subScores.xing + subScores.yi + subScores.li,
    subScores,
    brief: `${name.given.map(describeMeaning).join('；')}。三才${judgeThreePowers(grids).sancai}，总格${grids.zongGe.value}数${grids.zongGe.luck}。`,
    ...(poem && { poem }),
    duplicate: common === name.given.length ? 'high' : common ? 'mid' : 'low',
  }
}

const describeMeaning = ({ char, wuxing }: NamePart) =>
  `「${char}」${nameCharacters.get(char)?.meaning ?? `五行属${wuxing}，字义${isUnfitForNames(char) ? '不祥' : '平实'}`}`
