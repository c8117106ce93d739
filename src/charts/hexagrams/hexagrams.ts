import { trigramByNumber, trigramLines, trigramOfLines } from './trigrams'

/** By the number of the upper trigram, then of the lower one; row 0 and position 0 are empty. */
export const hexagramNamesByTrigrams = [
  ['', '', '', '', '', '', '', '', ''],
  ['', '乾为天', '天泽履', '天火同人', '天雷无妄', '天风姤', '天水讼', '天山遁', '天地否'],
  ['', '泽天夬', '兑为泽', '泽火革', '泽雷随', '泽风大过', '泽水困', '泽山咸', '泽地萃'],
  ['', '火天大有', '火泽睽', '离为火', '火雷噬嗑', '火风鼎', '火水未济', '火山旅', '火地晋'],
  ['', '雷天大壮', '雷泽归妹', '雷火丰', '震为雷', '雷风恒', '雷水解', '雷山小过', '雷地豫'],
  ['', '风天小畜', '风泽中孚', '风火家人', '风雷益', '巽为风', '风水涣', '风山渐', '风地观'],
  ['', '水天需', '水泽节', '水火既济', '水雷屯', '水风井', '坎为水', '水山蹇', '水地比'],
  ['', '山天大畜', '山泽损', '山火贲', '山雷颐', '山风蛊', '山水蒙', '艮为山', '山地剥'],
  ['', '地天泰', '地泽临', '地火明夷', '地雷复', '地风升', '地水师', '地山谦', '坤为地'],
]

/** Six lines, the bottom line (初爻) first; true is a yang line. */
export type HexagramLines = boolean[]

export const lineNames = ['初爻', '二爻', '三爻', '四爻', '五爻', '上爻']

export const linesOfTrigrams = (upper: number, lower: number): HexagramLines => [
  ...trigramLines[trigramByNumber[lower]],
  ...trigramLines[trigramByNumber[upper]],
]

export const trigramsOfLines = (lines: HexagramLines) => ({
  upper: trigramOfLines(lines.slice(3)),
  lower: trigramOfLines(lines.slice(0, 3)),
})

/** The full name, such as 地雷复. */
export function hexagramOfLines(lines: HexagramLines): string {
  const { upper, lower } = trigramsOfLines(lines)
  return hexagramNamesByTrigrams[upper][lower]
}

/** 乾 for 乾为天, 小畜 for 风天小畜. */
export const shortHexagramName = (name: string) => (name[1] === '为' ? name[0] : name.slice(2))

/** 变卦: the lines at these positions (1 to 6, from the bottom) turn over. */
export const changeLines = (lines: HexagramLines, moving: number[]): HexagramLines =>
  lines.map((line, i) => (moving.includes(i + 1) ? !line : line))

/** 互卦: lines 2 to 4 below, lines 3 to 5 above. */
export const mutualLines = (lines: HexagramLines): HexagramLines => [
  ...lines.slice(1, 4),
  ...lines.slice(2, 5),
]

/** 错卦: every line turns over. */
export const oppositeLines = (lines: HexagramLines): HexagramLines => lines.map((line) => !line)

/** 综卦: the figure stands on its head. */
export const reversedLines = (lines: HexagramLines): HexagramLines => [...lines].reverse()

/** "110010": a line of 1 and 0 in the order given, as casts carry their lines. */
export const writeLines = (lines: HexagramLines) => lines.map(Number).join('')
