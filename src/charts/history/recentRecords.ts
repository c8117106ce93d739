import { createPlainHistory } from '@/charts/records/plainHistory'
import { formatRecentTime } from '@/core/format'
import { isRecord } from '@/core/server/isRecord'
import { type ChartToolEntry, chartToolRegistry } from './chartToolRegistry'
import type { Fields } from './recordTexts'

/** A record of any tool, as one line of a list. */
export interface HistoryHubItem {
  toolKey: string
  toolLabel: string
  href: string
  title: string
  summary: string
  /** In milliseconds; 0 when the record does not say. */
  ts: number
  timeText: string
  raw: Fields
}

function findLink({ reopen, href }: ChartToolEntry, params: Fields): string {
  try {
    return reopen?.(params as never) || href
  } catch {
    return href
  }
}

/** In their stored order. What cannot be read counts as empty, and nothing is changed. */
export function readToolRecords(tool: ChartToolEntry): HistoryHubItem[] {
  return createPlainHistory<Fields>(tool.storageKey)
    .load()
    .map((raw) => {
      const params = isRecord(raw.params) ? raw.params : raw
      // Some tools number their records with the time of their making.
      const ts = Number(raw.ts) || (typeof raw.id === 'number' ? raw.id : 0)
      return {
        toolKey: tool.key,
        toolLabel: tool.label,
        title: tool.title(params, raw),
        summary: tool.summary(params, raw),
        ts,
        raw,
        // Of a thousand records few are drawn and one is opened.
        get href() {
          return findLink(tool, params)
        },
        get timeText() {
          return ts ? formatRecentTime(ts) : ''
        },
      }
    })
}

export const readAllRecords = (): HistoryHubItem[] =>
  chartToolRegistry.flatMap(readToolRecords).sort((one, other) => other.ts - one.ts)

/** Of all tools, the newest first. */
export const listRecentChartRecords = (limit = 10): HistoryHubItem[] => readAllRecords().slice(0, limit)
