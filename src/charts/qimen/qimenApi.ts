import { postJson } from '@/core/server/requestClient'
import type { QimenParams } from './qimenBoard'

export const qimenApi = {
  /** Keeps the chart on the server, where a report can be written on it. */
  save: (params: QimenParams) => postJson<{ id?: string }>('/paipan/qimen/save', params),
}
