import { calls } from './calls'
import { listAnsweredQuestions } from './questions'
import { type Service, shareOf } from './shares'

/** What the experts of a circle have earned by consultation: one line for each answer, peek and call, `amount` in yuan. */
export function listConsultEarnings(circleId: string) {
  const line = (expertId: string, service: Service, paidCoin: number, createdAt = '') => ({
    expertId,
    service,
    paidCoin,
    amount: shareOf(service, paidCoin),
    createdAt,
  })
  return [
    ...listAnsweredQuestions(circleId).flatMap(
      ({ answererId, priceCoin, givenCoin = 0, peekPriceCoin, answeredAt, peeks }) => [
        line(answererId, 'question', priceCoin - givenCoin, answeredAt),
        ...peeks.map((peek) =>
          line(answererId, 'peek', peekPriceCoin - (peek.givenCoin ?? 0), peek.createdAt),
        ),
      ],
    ),
    ...calls.records
      .filter((call) => call.circleId === circleId && call.status === 'ENDED')
      .map(({ expertId, settledCoin, endAt }) => line(expertId, 'call', settledCoin, endAt)),
  ]
}
