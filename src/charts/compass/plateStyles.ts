export type PlateStyleId = 'sanyuan' | 'sanhe' | 'zonghe' | 'jianyi'

export interface PlateStyle {
  id: PlateStyleId
  name: string
  desc: string
  /** The rings beside the degrees and the 24 mountains, which every style has. */
  show64?: boolean
  show72?: boolean
  showNeedles?: boolean
  showBagua?: boolean
}

export const plateStyles: PlateStyle[] = [
  { id: 'sanyuan', name: '三元盘', desc: '蒋盘·易卦六十四卦，玄空飞星常用', show64: true, showBagua: true },
  {
    id: 'sanhe',
    name: '三合盘',
    desc: '杨公盘·正针中针缝针三层，形势消砂纳水',
    show72: true,
    showNeedles: true,
  },
  {
    id: 'zonghe',
    name: '综合盘',
    desc: '三合三元兼备，内容最全',
    show64: true,
    show72: true,
    showBagua: true,
  },
  { id: 'jianyi', name: '简易盘', desc: '仅二十四山与度数，快速定向' },
]

export const findPlateStyle = (id: unknown) => plateStyles.find((style) => style.id === id) ?? plateStyles[0]

/** Radii, in units of which 196 reach from the middle to the rim. A ring is given by its middle. */
export interface PlateLayout {
  /** The threads between the rings. */
  circles: number[]
  ring64?: number
  ring72?: number
  needleMid?: number
  needleFeng?: number
  bandMid: number
  /** The outer edge of the trigrams. */
  baguaOut?: number
  pool: number
}

/** Stacks the rings of a style from the rim inward. */
export function layOutPlate({ show64, show72, showNeedles, showBagua }: PlateStyle): PlateLayout {
  let edge = 170
  const circles = [196, edge]
  function addRing(height: number) {
    edge -= height
    circles.push(edge)
    return edge + height / 2
  }
  return {
    circles,
    ring64: show64 ? addRing(24) : undefined,
    ring72: show72 ? addRing(24) : undefined,
    needleMid: showNeedles ? addRing(22) : undefined,
    needleFeng: showNeedles ? addRing(22) : undefined,
    bandMid: addRing(24),
    baguaOut: showBagua ? addRing(56) + 28 : undefined,
    pool: Math.max(edge - 4, showBagua ? 40 : 46),
  }
}
