import { acceptGone } from '@/core/server/apiAnswer'
import { path } from '@/core/server/path'
import { recordReader } from '@/core/server/recordReader'
import { deleteJson, getRecord, postJson } from '@/core/server/requestClient'
import { toList } from '@/core/server/sent'
import type { HandEntry, LedgerMonth } from './ledgerEntry'

const toServiceIncome = recordReader({ service: '其他', amount: 0, count: 0 })

export const ledgerApi = {
  /** The month is written as 2025-03. */
  async loadMonth(month: string): Promise<LedgerMonth> {
    const { entries, stats, byService } = await getRecord<Partial<LedgerMonth>>(
      path`/practitioner/ledger?month=${month}`,
    )
    return {
      entries: entries ?? [],
      stats: { total: 0, manualTotal: 0, platformTotal: 0, count: 0, avg: 0, ...stats },
      byService: toList(byService).map(toServiceIncome),
    }
  },

  /** What is sent again under the same `requestId` stands in the book once. */
  addLedgerEntry: (entry: HandEntry, requestId: string) =>
    postJson('/practitioner/ledger', { ...entry, requestId }),

  /** Also by the `requestId` under which it was sent, when nobody knows whether it has arrived. */
  deleteLedgerEntry: (id: string) => deleteJson(path`/practitioner/ledger/${id}`).catch(acceptGone),
}
