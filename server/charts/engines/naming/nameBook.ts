import { type CharacterEntry, findCharacter, readTable } from '@server/charts/characters'
import classicTable from '@server/charts/data/classicNames.txt?raw'
import commonTable from '@server/charts/data/commonInNames.txt?raw'
import characterTable from '@server/charts/data/nameCharacters.txt?raw'
import quoteTable from '@server/charts/data/nameQuotes.txt?raw'
import { elementOfCharacter } from './characterTraits'

/** A character that is good for a name. */
export interface NameCharacter extends CharacterEntry {
  /** 男, 女 or 中 for either. */
  gender: string
  /** The key of the naming style that it suits best. */
  style: string
  meaning: string
  element: string
}

export const styleKeys: Record<string, string> = {
  典: 'classic',
  稳: 'steady',
  清: 'fresh',
  吉: 'auspicious',
}

export const nameCharacters = new Map(
  readTable(characterTable).map(([char, gender, style, meaning]): [string, NameCharacter] => {
    const entry = findCharacter(char)!
    const { element } = elementOfCharacter(entry)
    return [char, { ...entry, gender, style: styleKeys[style], meaning, element }]
  }),
)

/** Since when a character has been in very many names: "长久以来" or "近年". */
export const commonSince = new Map(
  readTable(commonTable).flatMap(([since, chars]) =>
    [...chars].map((char): [string, string] => [char, since]),
  ),
)

export interface Quote {
  quote: string
  source: string
}

/** Given names that were chosen by hand from a line of the classics. */
export const classicNames = new Map(
  readTable(classicTable).map(([name, gender, quote, source]) => [name, { gender, poem: { quote, source } }]),
)

/** The chosen lines come first, as they speak best for their characters. */
const quotes: Quote[] = [
  ...[...classicNames.values()].map(({ poem }) => poem),
  ...readTable(quoteTable).map(([quote, source]) => ({ quote, source })),
]

const quotesByCharacter = new Map<string, Quote[]>()
for (const quote of quotes)
  for (const char of new Set(quote.quote)) {
    const known = quotesByCharacter.get(char) ?? []
    if (nameCharacters.has(char) && !known.some((other) => other.quote === quote.quote))
      quotesByCharacter.set(char, [...known, quote])
  }

/** Lines of old poems that hold the character. */
export const quotesWith = (char: string) => quotesByCharacter.get(char) ?? []

/** The first lines that hold the character, each from another poem. */
export const pickQuotes = (char: string, count: number) =>
  quotesWith(char)
    .filter(({ source }, i, all) => all.findIndex((other) => other.source === source) === i)
    .slice(0, count)

/**
 * The line that a given name is taken from, or else a chosen line that holds all of it.
 * One that has only half of a name is not its source.
 */
export function findSource(given: string[]): Quote | undefined {
  const name = given.join('')
  const kin = [...classicNames].filter(([, { poem }]) => poem.quote.includes(name))
  return classicNames.get(name)?.poem ?? (kin.find(([other]) => other.includes(name)) ?? kin[0])?.[1].poem
}

const unfit =
  /[死亡病痛丧葬鬼魔妖奸贼盗杀毒臭粪尿屎尸墓棺哀哭泣愁苦贫穷贱奴囚罪罚毁灭残伤疾癌疯痴呆傻笨蠢丑恶凶灾祸祟诅咒淫娼妓嫖赌骗诈腐烂脏污秽屁猪狗鼠蛆疮瘟疫衰败怨恨悲惨寡夭殇坟狱刑盲聋哑瘸贪懒废]/

export const isUnfitForNames = (char: string) => unfit.test(char)
