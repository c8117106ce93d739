import type { QimenParams } from './qimenBoard'

export const panMethods = { zhuan: '转盘', fei: '飞盘' }
export const flyMethods = { yangshun: '阳顺阴逆', yinyang: '阴阳皆顺' }
/** The ways in which the moment fixes the ju. */
export const startMethods = { chaibu: '拆补', maoshan: '茅山', zhirun: '置闰' }
export const anganMethods = { zhishi: '值使门起', dipan: '门地盘起' }

/** An address can hold any text for a method. */
export const nameMethod = (names: Record<string, string>, method: string, otherwise: string) =>
  Object.hasOwn(names, method) ? names[method] : otherwise

/** "转盘奇门 - 阴阳皆顺 - 拆补 - 值使门起" */
export const describeMethods = ({ panMethod, flyMethod, startMethod, anganMethod }: QimenParams) =>
  [
    `${nameMethod(panMethods, panMethod, panMethods.zhuan)}奇门`,
    nameMethod(flyMethods, flyMethod, flyMethods.yangshun),
    nameMethod(startMethods, startMethod, '自选'),
    nameMethod(anganMethods, anganMethod, anganMethods.zhishi),
  ].join(' - ')
