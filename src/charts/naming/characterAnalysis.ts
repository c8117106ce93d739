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

export interface CharacterAiReading {
  poetic: string
  shuowen: string
  classicUse: string
  nameExamples: { name: string; gender: string; meaning: string }[]
  baziAdvice?: string
  relatedChars: { char: string; reason: string }[]
}
