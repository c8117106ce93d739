/** Longitudes are ecliptic ones in degrees, from the spring equinox of the day. */
export interface QizhengChart {
  /** 立命 */
  ming: QizhengPoint & {
    /** "鹑火" */
    ci: string
    lord: string
  }
  /** 安身 */
  shen: QizhengPoint
  palaces: QizhengPalace[]
  daxian: QizhengPeriod[]
  daxianNote: string
  tongxian: { years: number; months: number; days: number; endDate: string }
  mansionBoundaries: { start: number; name: string; wuxing: string }[]
  bodies: QizhengBody[]
  /** By the lord of the life point's mansion, and by that of its palace. */
  enYongChouNan: Record<
    'en' | 'yong' | 'chou' | 'nan' | 'gongEn' | 'gongYong' | 'gongChou' | 'gongNan',
    string
  >
  huayaoTable: { star: string; yao: string; shishen: string }[]
  aspects: { a: string; b: string; kind: string; angle: number; orb: number }[]
  patterns: { name: string; kind: '喜' | '忌'; desc: string }[]
  notes: string[]
  meta: {
    gender: '男' | '女'
    zodiac: string
    /** 昼生 or 夜生 */
    dayNight: string
    solarText: string
    lunarText: string
    /** The four pillars, the year first. */
    ganzhi: string[]
    yearGan: string
    jieqiPrev: string
    jieqiNext: string
    sunrise: string
    sunset: string
    moonrise: string
    moonset: string
    longitude: number
    latitude: number
  }
  mingGong?: string
  shenGong?: string
}

export interface QizhengPoint {
  zhi: string
  lon: number
  mansion: string
  mansionDeg: number
  palaceDeg: number
}

export interface QizhengPalace {
  zhi: string
  lonStart: number
  house: string
  changSheng: string
  /** The trigram of the palace's direction. */
  gua: string
  lord: string
  shensha: string[]
}

export interface QizhengPeriod {
  palaceZhi: string
  house: string
  startYear: number
  endYear: number
  years: number
  startAge: number
}

export interface QizhengBody {
  key: string
  name: string
  shortName: string
  category: '七政' | '四余'
  lon: number
  /** "12°34′" within the palace. */
  lonText: string
  palaceZhi: string
  mansion: string
  mansionDeg: number
  /** 顺 逆 留 伏, and 平行 for what always moves alike. */
  motion: string
  dignity: '庙' | '陷' | '平'
  /** "天禄", or "". */
  huayao: string
  shishen: string
  role: '恩' | '用' | '仇' | '难' | ''
  /** An element; 日 and 月 for the luminaries. */
  wuxing: string
}
