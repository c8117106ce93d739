import type { QimenBoard } from '@/charts/qimen/qimenBoard'
import { withoutNulls } from '@/core/server/apiAnswer'
import { postJson } from '@/core/server/requestClient'
import type { YangpanInput } from './yangpanInput'

export const yangpanApi = {
  calculate: async (input: YangpanInput) =>
    withoutNulls(await postJson('/paipan/yangpan', input)) as QimenBoard | null,
  /** Keeps the chart on the server, where a report can be written on it. */
  save: (input: YangpanInput) => postJson<{ id?: string }>('/paipan/yangpan/save', input),
}
