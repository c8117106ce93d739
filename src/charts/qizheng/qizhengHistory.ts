import { createParamsHistory, type PlainHistoryEntry } from '@/charts/records/plainHistory'
import { makeQizhengParamsKey, type QizhengParams } from './qizhengParams'

export type QizhengHistoryEntry = PlainHistoryEntry<QizhengParams>

export const qizhengHistory = createParamsHistory('vexo:qizheng-history', makeQizhengParamsKey)
