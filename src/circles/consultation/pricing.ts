import { type Sent, type SentNumber, toNumber } from '@/core/server/sent'
import { questionAnswerWindowHours } from './question'

/** In coins; a question or call price of 0 closes that service, and a peek price of 0 makes public answers free. */
export interface Prices {
  questionPriceCoin: number
  peekPriceCoin: number
  callPricePerMinuteCoin: number
  questionTimeoutHours: number
}

/** What an expert asks in one circle. */
export interface ExpertPricing extends Prices {
  /** In capitals. */
  role: string
}

export type SentPricing = Sent<Record<keyof Prices, SentNumber> & { role: string }>

/** Nobody can be asked for less. */
export const leastQuestionPrice = 10
export const usualTimeoutHours = 72

/** The expert's own limit, unless every asker is promised less. */
export const hoursToAnswer = ({ questionTimeoutHours }: Pick<Prices, 'questionTimeoutHours'>) =>
  Math.min(questionTimeoutHours, questionAnswerWindowHours)

export const toExpertPricing = (raw: SentPricing | null): ExpertPricing => ({
  role: raw?.role?.toUpperCase() ?? '',
  questionPriceCoin: toNumber(raw?.questionPriceCoin),
  peekPriceCoin: toNumber(raw?.peekPriceCoin),
  callPricePerMinuteCoin: toNumber(raw?.callPricePerMinuteCoin),
  questionTimeoutHours: toNumber(raw?.questionTimeoutHours) || usualTimeoutHours,
})
