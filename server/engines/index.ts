import { castLiuyao } from './liuyao'
import { castMeihua } from './meihua'
import { castXiaochengtu } from './xiaochengtu'
import { castXiaoliuren } from './xiaoliuren'

/** Casts a chart from the parameters of a request. The same parameters give the same chart, always. */
export type Engine = (body: Record<string, unknown>) => unknown

/** One line for each tool, under its key. */
export const engines: Record<string, Engine> = {
  liuyao: castLiuyao,
  meihua: castMeihua,
  xiaochengtu: castXiaochengtu,
  xiaoliuren: castXiaoliuren,
}
