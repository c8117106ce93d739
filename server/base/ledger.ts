import { keep } from './records'

/** One movement of money or coins. Whatever costs something is booked here, and nowhere else. */
export interface LedgerEntry {
  id: string
  userId: string
  currency: 'yuan' | 'coin'
  /** Above 0 what somebody gets, below 0 what they spend. */
  amount: number
  /** What it was for, such as "order_pay" or "coin_recharge". */
  scene: string
  description: string
  /** The order or the request behind it. */
  refId: string
  createdAt: string
}

export const ledger = keep((): LedgerEntry[] => [])

/** Books once: the same scene and reference again changes nothing. Answers whether it was booked now. */
export function book(entry: Omit<LedgerEntry, 'id' | 'createdAt'>): boolean {
  if (
    entry.refId &&
    ledger.records.some(({ scene, refId }) => scene === entry.scene && refId === entry.refId)
  )
    return false
  ledger.records.push({ ...entry, id: crypto.randomUUID(), createdAt: new Date().toISOString() })
  return true
}

/** Of everything, or of what was booked for one reason. */
export const sumLedger = (userId: string, currency: LedgerEntry['currency'], scene?: string) =>
  ledger.records
    .filter((entry) => entry.userId === userId && entry.currency === currency)
    .filter((entry) => !scene || entry.scene === scene)
    .reduce((sum, { amount }) => sum + amount, 0)
