export interface ChapterText {
  content?: string
}

/** One paragraph of a chapter as the server numbers it. */
export interface ChapterSegment {
  id: string
  sortOrder: number
  content: string
}

export interface SimplifiedSegment {
  sortOrder: number
  text: string
  /** The text differs from the chapter's own. */
  converted: boolean
}

export interface AiTranslation {
  translation?: string
  notes?: string[]
  source?: string
}

export interface WordLookupResult {
  word: string
  pinyin?: string
  radicals?: string
  meanings?: string[]
  classicalUsages?: string[]
  explanation?: string
}

export interface PunctuationResult {
  text: string
  /** "original" when the paragraph had its punctuation already. */
  source: string
}

export interface ClassicAnswer {
  answer?: string
}

export interface CompanionPrompts {
  bookTitle?: string
  chapterTitle?: string
  prompts?: string[]
}

export interface CompanionMessage {
  role: 'user' | 'assistant'
  content: string
  chapterId?: string
}

export interface CompanionSession {
  hasMemory: boolean
  messages?: CompanionMessage[]
}

export interface CompanionReply {
  answer?: string
  disclaimer?: string
}
