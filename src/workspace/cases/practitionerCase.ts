export const caseCategories = [
  { key: 'bazi', label: '八字' },
  { key: 'liuyao', label: '六爻' },
  { key: 'zeji', label: '择日' },
  { key: 'fengshui', label: '风水' },
  { key: 'hehun', label: '合婚' },
]

export interface CaseFields {
  /** The report that it was made from; it is linked once, when the case is made. */
  reportId?: string
  title: string
  clientName?: string
  category: string
  /** How it was read, and what came of it. */
  summary?: string
  tags: string[]
  /** Yuan. */
  fee: number
  /** The day, as 2025-03-05. */
  occurredAt: string
}

export interface PractitionerCase extends CaseFields {
  id: string
}

/** Empty when what the server holds is no day. */
export const dayOfCase = ({ occurredAt }: PractitionerCase): string =>
  /^\d{4}-\d{2}-\d{2}/.exec(occurredAt)?.[0] ?? ''

export function caseCategoryOfReport({ type, toolKey }: { type?: string; toolKey?: string }): string {
  if (type === 'hepan') return 'hehun'
  if (type === 'zeji') return 'zeji'
  return toolKey === 'liuyao' ? 'liuyao' : 'bazi'
}
