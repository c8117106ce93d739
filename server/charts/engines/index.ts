import { beijingNow } from '@server/base/beijingTime'
import { castChuanren } from './chuanren'
import { castDaliuren } from './daliuren'
import { castFeigong } from './feigong'
import { castHepan } from './hepan/castHepan'
import { castJinkoujue } from './jinkoujue'
import { castLiuyao } from './liuyao'
import { castMeihua } from './meihua'
import { castQimen } from './qimen'
import { proposeNames } from './qiming'
import { castQizheng } from './qizheng/castQizheng'
import { castShanxiang } from './shanxiang'
import { castTaiyi } from './taiyi'
import { castWuyunliuqi } from './wuyunliuqi/castWuyunliuqi'
import { castXiaochengtu } from './xiaochengtu'
import { castXiaoliuren } from './xiaoliuren'
import { analyseName } from './xingming'
import { castYinpan } from './yinpan'
import { castYinpanMingli } from './yinpanMingli'
import { drawZhugeSign } from './zhuge'
import { analyseCharacters, countFacets, listPlaza } from './zidian'
import { castZiwei } from './ziwei/castZiwei'

/** Casts a chart from the parameters of a request. The same parameters give the same chart, always. */
export type Engine = (body: Record<string, unknown>) => unknown

/** One line for each tool, under its key. */
export const engines: Record<string, Engine> = {
  chuanren: castChuanren,
  daliuren: castDaliuren,
  feigong: castFeigong,
  hepan: castHepan,
  jinkoujue: castJinkoujue,
  qimen: castQimen,
  qizheng: castQizheng,
  shanxiang: castShanxiang,
  yinpan: castYinpan,
  'yinpan-mingli': (body) => castYinpanMingli(body, beijingNow().year),
  liuyao: castLiuyao,
  meihua: castMeihua,
  qiming: proposeNames,
  taiyi: castTaiyi,
  wuyunliuqi: castWuyunliuqi,
  xiaochengtu: castXiaochengtu,
  xiaoliuren: castXiaoliuren,
  xingming: analyseName,
  zhuge: drawZhugeSign,
  'zidian-facets': countFacets,
  'zidian-plaza': listPlaza,
  'zidian-text': analyseCharacters,
  ziwei: castZiwei,
}
