import { type Answer, isTextWorkQuestion, type PaperQuestion } from '@/competitions/paper'

export interface AnswerDraft {
  selectedKey: string
  /** In the order in which they were chosen. */
  selectedKeys: string[]
  text: string
  /** The contestant's own reminder. */
  marked: boolean
}

export const blankDraft = (text = ''): AnswerDraft => ({
  selectedKey: '',
  selectedKeys: [],
  text,
  marked: false,
})

export const isAnswered = ({ selectedKey, selectedKeys, text }: AnswerDraft) =>
  Boolean(selectedKey || selectedKeys.length || text.trim())

export function toAnswer({ type }: PaperQuestion, { selectedKey, selectedKeys, text }: AnswerDraft): Answer {
  if (type === 'SINGLE_CHOICE') return { selectedKey }
  if (type === 'MULTI_CHOICE') return { selectedKeys }
  return isTextWorkQuestion(type) ? { content: text } : { text }
}
