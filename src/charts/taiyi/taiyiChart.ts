export interface TaiyiChart {
  panShiLabel: string
  suanFaLabel: string
  dateLabel: string
  lunarLabel: string
  jieQiLabel: string
  pillars: TaiyiPillarTexts
  kongWang: TaiyiPillarTexts
  /** "开门": the door on duty. */
  zhiShi: string
  /** 阳遁 or 阴遁 */
  dunType: string
  /** 1 to 72 */
  juNumber: number
  /** What host, guest and the decision count. */
  zhuSuan: number
  keSuan: number
  dingSuan: number
  /** Palaces are numbered 1 to 9; 5 is the centre. */
  taiyiPalace: number
  wenchang: TaiyiEye
  shiji: TaiyiEye
  zhuDaJiang: number
  zhuCanJiang: number
  keDaJiang: number
  keCanJiang: number
  wuFu: number
  /** One of the sixteen palaces by its character. */
  jiShen: string
  /** The years, months, days or hours since the beginning of the count. */
  jiShi: number
  baiHua: string
  geJu: { title: string; type: 'ji' | 'xiong' | 'ping'; text: string }[]
  shuZhan: { title: string; text: string }[]
  juYao: string
}

interface TaiyiPillarTexts {
  year: string
  month: string
  day: string
  time: string
}

interface TaiyiEye {
  palace: number
  /** "申" */
  name: string
  /** "武德" */
  spirit: string
}
