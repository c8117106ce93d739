import type { QimenBoard } from '@/charts/qimen/qimenBoard'
import { postJson } from '@/core/server/requestClient'
import type { YangpanInput } from './yangpanInput'

export const yangpanApi = {
  calculate: (input: YangpanInput) => postJson<QimenBoard | null>('/paipan/yangpan', input),
  /** Keeps the chart on the server, where a report can be written on it. */
  save: (input: YangpanInput) => postJson<{ id?: string }>('/paipan/yangpan/save', input),
}
