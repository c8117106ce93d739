import { castLiuyao } from './liuyao'
import { castMeihua } from './meihua'
import { proposeNames } from './qiming'
import { castXiaochengtu } from './xiaochengtu'
import { castXiaoliuren } from './xiaoliuren'
import { analyseName } from './xingming'
import { drawZhugeSign } from './zhuge'
import { analyseCharacters, countFacets, listPlaza } from './zidian'

/** Casts a chart from the parameters of a request. The same parameters give the same chart, always. */
export type Engine = (body: Record<string, unknown>) => unknown

/** One line for each tool, under its key. */
export const engines: Record<string, Engine> = {
  liuyao: castLiuyao,
  meihua: castMeihua,
  qiming: proposeNames,
  xiaochengtu: castXiaochengtu,
  xiaoliuren: castXiaoliuren,
  xingming: analyseName,
  zhuge: drawZhugeSign,
  'zidian-facets': countFacets,
  'zidian-plaza': listPlaza,
  'zidian-text': analyseCharacters,
}
