import { inMonths } from '@server/orders/orderKinds'

/** What a station and an operator have in common: they are paid for up to a day. */
export interface Term {
  /** None before the first payment. */
  expireAt?: string
  /** By the platform; no payment lifts it. */
  isDisabled?: boolean
}

export function statusOf({ expireAt, isDisabled }: Term) {
  if (isDisabled) return 'DISABLED'
  if (!expireAt) return 'PENDING'
  return Date.parse(expireAt) > Date.now() ? 'ACTIVE' : 'EXPIRED'
}

export const isActive = (term: Term) => statusOf(term) === 'ACTIVE'

/** Who renews early loses no day. */
export function extendTerm(term: Term, months: number): void {
  term.expireAt = inMonths(months, new Date(isActive(term) ? term.expireAt! : Date.now()))
}
