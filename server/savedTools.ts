import type { Engine } from './engines'
import { castLiuyao } from './engines/liuyao'
import { castMeihua } from './engines/meihua'
import { castXiaoliuren } from './engines/xiaoliuren'

interface SavedTool {
  /** Casts the chart of the record that the page sends. */
  cast: Engine
  /** Under which name the page wants that chart back, if it does. */
  answerAs?: 'chart' | 'result'
}

/** The tools whose records are kept for a report: one line for each. */
export const savedTools: Record<string, SavedTool> = {
  liuyao: { cast: ({ method, ...record }) => castLiuyao({ ...record, methodKey: method }) },
  meihua: { cast: castMeihua },
  xiaoliuren: { cast: castXiaoliuren },
}
