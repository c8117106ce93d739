import type { Standing } from '@/business/merchant/office/shop'

export interface CreditFactor {
  score: number
  weight: number
  /** Nothing was known of it. */
  neutral?: boolean
}

export interface CreditLog {
  id: string
  createdAt: string
  oldScore: number
  newScore: number
  factors?: { weekKey?: string; factors?: Record<string, CreditFactor> }
}

export interface MerchantCredit {
  creditScore: number
  creditGrade?: string
  logs?: CreditLog[]
}

const creditGrades: Record<string, Standing> = {
  A: { label: 'A 严选', tone: 'gold' },
  B: { label: 'B 良好', tone: 'success' },
  C: { label: 'C 观察', tone: 'warning' },
  D: { label: 'D 高危', tone: 'danger' },
}

export const gradeOf = ({ creditGrade = 'B' }: MerchantCredit) => creditGrades[creditGrade] ?? creditGrades.B

export const creditMetricNames: Partial<Record<string, string>> = {
  ship: '发货时效',
  refundReturn: '退款退货',
  rating: '评价均分',
  complaint: '投诉率',
  qc: '品质抽检',
  tenure: '经营时长',
}
