import { book } from '@server/base/ledger'
import { coinRate } from '@server/payments/coins'
import { roundPrice } from '@/core/format'

/** Of the coins that were paid; the rest is the platform's. Of a peek, the expert and the asker each get theirs. */
const shares = { question: 0.8, peek: 0.3, call: 0.5 }
export type Service = keyof typeof shares

/** In yuan: a share of a few coins is no whole coin, but always whole cents. */
export const shareOf = (service: Service, coins: number) => roundPrice((coins * shares[service]) / coinRate)

export function bookShare(userId: string, amount: number, description: string, refId: string): void {
  if (amount) book({ userId, currency: 'income', amount, scene: 'earning', description, refId })
}
