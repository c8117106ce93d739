import table from './data/characters.txt?raw'

export interface CharacterEntry {
  char: string
  /** The same as `char` when it has no other form. */
  traditional: string
  pinyins: string[]
  /** Of the traditional form, as the Kangxi dictionary counts them: 氵 is 水 and has four. */
  strokes: number
  kangxiRadical: string
  /** Empty for characters that are not used any more. */
  radical: string
  structure: string
}

const structures: Record<string, string> = {
  a: '左右结构',
  b: '上下结构',
  c: '独体结构',
  d: '半包围结构',
  e: '全包围结构',
  f: '品字结构',
  g: '上中下结构',
  h: '左中右结构',
}

let entries: Map<string, CharacterEntry> | undefined

/** Undefined for a character that the dictionary does not have. */
export function findCharacter(char: string): CharacterEntry | undefined {
  entries ??= new Map(readTable(table).map(toEntry))
  return entries.get(char)
}

export const readTable = (text: string) =>
  text
    .split('\n')
    .filter(Boolean)
    .map((line) => line.split('\t'))

function toEntry(fields: string[]): [string, CharacterEntry] {
  const [char, traditional, pinyins, kangxiRadical, strokes, radical, structure] = fields
  const entry = {
    char,
    traditional: traditional || char,
    pinyins: pinyins.split('/'),
    strokes: Number(strokes),
    kangxiRadical,
    radical,
    structure: structures[structure] ?? '',
  }
  return [char, entry]
}
