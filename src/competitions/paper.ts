export const questionTypeLabels: Partial<Record<string, string>> = {
  SINGLE_CHOICE: '单选题',
  MULTI_CHOICE: '多选题',
  FILL_IN: '填空题',
  SCALE: '量表题',
  CASE_ANALYSIS: '案例分析',
  ESSAY: '论述题',
}

export const isTextWorkQuestion = (type: string) => type === 'ESSAY' || type === 'CASE_ANALYSIS'

export const longestWork = 20_000

export interface PaperQuestion {
  id: string
  type: string
  stem: string
  score: number
  options?: { key: string; text: string }[]
}

/** What a contestant has answered, or what is right. One field is set, by the question's type. */
export interface Answer {
  selectedKey?: string
  selectedKeys?: string[]
  /** A written work. */
  content?: string
  text?: string
  correctKey?: string
  correctKeys?: string[]
  value?: unknown
  answer?: unknown
}

export interface HandedInAnswer {
  questionId: string
  answer: Answer
  /** In seconds. */
  duration: number
}

export interface DisclosedQuestion extends PaperQuestion {
  answer?: Answer
  analysis?: string
  source?: string
}

export interface QuestionDisclosure {
  competitionId: string
  questions: DisclosedQuestion[]
}

export function formatAnswerValue(answer?: Answer): string {
  const { selectedKey, correctKey, selectedKeys, correctKeys, content, text, value } = Object(
    answer,
  ) as Answer
  const keys = [selectedKeys, correctKeys].find(Array.isArray)?.join('、')
  const words = [content, text].find((one) => String(one ?? '').trim())
  return String(selectedKey ?? correctKey ?? keys ?? words ?? value ?? '') || '未作答'
}

export function formatStandardAnswer(answer?: Answer): string {
  if (!answer || !Object.keys(answer).length) return '暂无标准答案，请以赛事公告为准'
  const value = answer.correctKey ?? answer.correctKeys ?? answer.answer ?? answer.text
  if (Array.isArray(value)) return value.join('、')
  return ['string', 'number'].includes(typeof value) ? String(value) : JSON.stringify(answer, null, 2)
}
