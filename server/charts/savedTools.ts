import { beijingNow } from '@server/base/beijingTime'
import type { Engine } from './engines'
import { castDaliuren } from './engines/daliuren'
import { castEightMansions, castHouseStars } from './engines/houses'
import { castJinkoujue } from './engines/jinkoujue'
import { castLiuyao } from './engines/liuyao'
import { castMeihua } from './engines/meihua'
import { castQimen } from './engines/qimen'
import { castXiaoliuren } from './engines/xiaoliuren'
import { castYangpan } from './engines/yangpan'
import { castYinpan, toSavedBoard } from './engines/yinpan'
import { castZiwei } from './engines/ziwei/castZiwei'

interface SavedTool {
  /** Casts the chart of the record that the page sends. */
  cast: Engine
  /** Under which name the page wants that chart back, if it does. */
  answerAs?: 'chart' | 'result'
}

/** The tools whose records are kept for a report: one line for each. */
export const savedTools: Record<string, SavedTool> = {
  bazhai: { cast: castEightMansions, answerAs: 'result' },
  daliuren: { cast: castDaliuren },
  jinkoujue: {
    cast: ({ difenMethod, difenZhi, difenNumber, jiangMethod, guirenSchool, guiType, matter, ...record }) =>
      castJinkoujue({
        ...record,
        topic: matter,
        dm: difenMethod,
        dz: difenZhi,
        dn: difenNumber,
        jm: jiangMethod,
        gs: guirenSchool,
        gt: guiType,
      }),
  },
  liuyao: { cast: ({ method, ...record }) => castLiuyao({ ...record, methodKey: method }) },
  meihua: { cast: castMeihua },
  qimen: { cast: castQimen },
  xiaoliuren: { cast: castXiaoliuren },
  xuankong: { cast: castHouseStars, answerAs: 'result' },
  yangpan: { cast: (record) => castYangpan(record, beijingNow().year) },
  yinpan: { cast: (record) => toSavedBoard(castYinpan(record)), answerAs: 'result' },
  ziwei: { cast: (record) => castZiwei(record).chart, answerAs: 'chart' },
}
