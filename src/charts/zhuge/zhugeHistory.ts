import { createPlainHistory } from '@/charts/records/plainHistory'
import { formatDateTime } from '@/core/format'
import type { ZhugeResult } from './zhugeResult'

export interface ZhugeHistoryEntry {
  input: string
  signNumber: number
  luck: string
  /** When it was saved, in milliseconds. */
  id: number
  dateText: string
}

export const zhugeHistory = createPlainHistory<ZhugeHistoryEntry>('vexo:zhuge-history', {
  identify: ({ input }) => input,
})

export function saveZhugeHistoryEntry({ input, signNumber, sign }: ZhugeResult): void {
  const id = Date.now()
  zhugeHistory.save({ input, signNumber, luck: sign.luck, id, dateText: formatDateTime(id) })
}
