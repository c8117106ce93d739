import { seededRandom } from '@server/base/seededRandom'
import type { NamingAnswer } from '@/charts/naming/nameDetail'
import { namingStyles } from '@/charts/naming/namingOptions'
import { castProfile } from './naming/birthProfile'
import { classicNames, type NameCharacter, nameCharacters, quotesWith } from './naming/nameBook'
import { describeCandidate, gridsOf, type ReadName, readName, scoreName } from './naming/nameScores'
import { badParameter, type Parameters, readChoice, readText } from './parameters'

const styles = namingStyles.map(({ key }) => key)
const listLength = 24

/** The same seed proposes the same names. */
export function proposeNames(body: Parameters): NamingAnswer {
  const family = [...readText(body, 'surname')]
  if (family.length < 1 || family.length > 2) throw badParameter('surname 应为一至两个汉字')
  const { lunarDate: _, ...profile } = castProfile(body)
  const isSingle = readChoice(body, 'nameType', ['double', 'single'], 'double') === 'single'
  const style = readChoice(body, 'style', styles, 'classic')
  const fixed = isSingle ? '' : readText(body, 'fixChar')
  const isFixedLast = readChoice(body, 'fixPosition', ['middle', 'last'], 'middle') === 'last'
  const blocked = new Set([...readText(body, 'blockChars'), ...family])

  const draw = seededRandom(
    readText(body, 'seed') || [...family, profile.gender, isSingle, style, profile.birthText].join('-'),
  )
  const isAllowed = (name: string, gender: string) =>
    [profile.gender, '中'].includes(gender) && ![...name].some((char) => blocked.has(char))
  const pool = [...nameCharacters.values()]
    .filter(({ char, gender }) => isAllowed(char, gender))
    .map((character) => ({ character, rank: draw(100) + favour(character, style, profile.xiyong) }))
    .sort((one, other) => other.rank - one.rank)
    .map(({ character }) => character.char)

  const isClassic = style === 'classic'
  // Half of them at a time, so that asking again brings others.
  const chosen = [...classicNames].flatMap(([name, { gender }]) =>
    isClassic && isAllowed(name, gender) && draw(100) < 50 ? [[...name]] : [],
  )

  const given = isSingle
    ? pool.slice(0, 80).map((char) => [char])
    : fixed
      ? pool.slice(0, 80).map((char) => (isFixedLast ? [char, fixed] : [fixed, char]))
      : [...chosen, ...pairUp(pool, isClassic)]
  const names = given.map((characters) => readName(family, characters))
  return {
    profile,
    candidates: pickBest(names, profile.xiyong, fixed)
      .map(describeCandidate)
      .sort((one, other) => other.score - one.score),
  }
}

const favour = ({ style, element }: NameCharacter, wanted: string, favourable: string[]) =>
  (style === wanted ? 60 : 0) + (favourable.includes(element) ? 60 : 0)

/** Pairs that stand together in a line of an old poem come first in the classic style. */
function pairUp(pool: string[], fromPoems: boolean): string[][] {
  const pairs: string[][] = []
  if (fromPoems) {
    const known = new Set(pool.slice(0, 140))
    for (const first of pool.slice(0, 70))
      for (const { quote } of quotesWith(first).slice(0, 12)) {
        const second = [...quote.slice(quote.indexOf(first) + 1)].find(
          (char) => char !== first && known.has(char),
        )
        if (second) pairs.push([first, second])
      }
  }
  if (pairs.length < 3 * listLength)
    for (const first of pool.slice(0, 24))
      for (const second of pool.slice(0, 24)) if (first !== second) pairs.push([first, second])
  return pairs
}

/** Beside its score count the birth and a known source; no parent wants the two weightiest grids unlucky. */
function weigh(name: ReadName, favourable: string[]): number {
  const grids = gridsOf(name)
  const { yin, xing, yi, li } = scoreName(name, grids)
  const helpful = name.given.filter(({ wuxing }) => favourable.includes(wuxing)).length / name.given.length
  const isChosen = classicNames.has(name.given.map(({ char }) => char).join(''))
  const unlucky = [grids.renGe, grids.zongGe].filter(({ luck }) => luck === '凶').length
  return yin + xing + yi + li + 8 * helpful + (isChosen ? 12 : 0) - 12 * unlucky
}

/** The best names for this birth, no character in more than three of them. */
function pickBest(names: ReadName[], favourable: string[], fixed: string): ReadName[] {
  const scored = names
    .map((name) => ({ name, score: weigh(name, favourable) }))
    .sort((one, other) => other.score - one.score)
  const uses = new Map<string, number>()
  const picked = new Map<string, ReadName>()
  for (const { name } of scored) {
    const characters = name.given.map(({ char }) => char)
    const isWorn = characters.some((char) => char !== fixed && (uses.get(char) ?? 0) >= 3)
    if (isWorn || picked.has(characters.join(''))) continue
    for (const char of characters) uses.set(char, (uses.get(char) ?? 0) + 1)
    picked.set(characters.join(''), name)
    if (picked.size === listLength) break
  }
  return [...picked.values()]
}
