import type { Luck } from '@/charts/almanac/luck'
import { recordReader } from '@/core/server/recordReader'

/** What the dictionary on the server says of a character. The engine gets it back with the text to analyse. */
export interface DictionaryLookupEntry {
  char: string
  explanation?: string
}

export interface CharacterAnalysis {
  char: string
  traditional: string
  pinyins: string[]
  radical: string
  structure: string
  strokesKangxi: number
  /** The element of the character's form, and that of its number of strokes. */
  wuxing: string
  wuxingShuli: string
  wuyin: { yin: string }
  shuli: { num: number; luck: string; name: string; judgment: string }
  nameLuck: { level: string; comment: string }
  genderFit: { fit: string; reason: string }
  sancaiAdvice: string
  wuxingReason: string
  zodiacYi: string[]
  zodiacJi: { zodiac: string; reason: string }[]
  /** "U+798F" */
  unicode: string
  explanation: string
}

export interface CharacterFacets {
  structures: { code: string; label: string; count: number }[]
  radicals: { radical: string; count: number }[]
}

export const toFacets = recordReader<CharacterFacets>({
  structures: [{ code: '', label: '', count: 0 }],
  radicals: [{ radical: '', count: 0 }],
})

/** A character of the square where names are made. */
export interface PlazaCharacter {
  char: string
  wuxing: string
  primaryPinyin: string
  strokesKangxi: number
  shuli: { luck: string }
  structure: string
  radicalModern: string
  meaning: string
  poem?: { quote: string }
}

export const toPlazaCharacter = recordReader<PlazaCharacter>({
  char: '',
  wuxing: '',
  primaryPinyin: '',
  strokesKangxi: 0,
  shuli: { luck: '' },
  structure: '',
  radicalModern: '',
  meaning: '',
})

export interface CharacterAiReading {
  poetic: string
  shuowen: string
  classicUse: string
  nameExamples: { name: string; gender: string; meaning: string }[]
  baziAdvice?: string
  relatedChars: { char: string; reason: string }[]
}

/** An empty filter lets every character through. */
export type PlazaFilters = Record<'wuxing' | 'luck' | 'gender' | 'structure' | 'radical', string>

const goodGrades = ['大吉', '吉']
const badGrades = ['凶', '大凶', '慎用']

export const luckOfGrade = (grade: string): Luck =>
  goodGrades.includes(grade) ? 'good' : badGrades.includes(grade) ? 'bad' : 'neutral'

const listSigns = (signs: string[]) => signs.join('/') || '无'

const columns: Record<string, (item: CharacterAnalysis) => string | number> = {
  汉字: (item) => item.char,
  繁体: (item) => item.traditional,
  拼音: (item) => item.pinyins.join('/'),
  康熙部首: (item) => item.radical,
  康熙笔画: (item) => item.strokesKangxi,
  字形五行: (item) => item.wuxing,
  数理五行: (item) => item.wuxingShuli,
  五音: (item) => item.wuyin.yin,
  数理吉凶: (item) => item.shuli.luck,
  数理名称: (item) => item.shuli.name,
  宜生肖: (item) => listSigns(item.zodiacYi),
  忌生肖: (item) => listSigns(item.zodiacJi.map(({ zodiac }) => zodiac)),
  统一码: (item) => item.unicode,
}

/** With tabs between its cells, so that a spreadsheet takes it as a table. */
export const writeCharacterTable = (items: CharacterAnalysis[]) =>
  [Object.keys(columns), ...items.map((item) => Object.values(columns).map((read) => read(item)))]
    .map((cells) => cells.join('\t'))
    .join('\n')
