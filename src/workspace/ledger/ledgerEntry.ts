export const ledgerPayMethods = ['现金', '微信', '支付宝', '转账']

/** Money that was taken outside the platform. */
export interface HandEntry {
  service: string
  /** Yuan. */
  amount: number
  clientName?: string
  payMethod?: string
  /** A day or a moment; today when it is left out. */
  occurredAt?: string
  note?: string
}

export interface LedgerEntry extends HandEntry {
  id: string
  /** "platform" for what the platform has booked. What it has given back to a buyer is below 0. */
  source: string
  editable: boolean
}

export interface LedgerMonth {
  entries: LedgerEntry[]
  stats: { total: number; manualTotal: number; platformTotal: number; count: number; avg: number }
  byService: { service: string; amount: number; count: number }[]
}
