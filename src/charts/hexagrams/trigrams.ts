/** In the Earlier Heaven order: 乾 is 1, 坤 is 8, and nothing stands at 0. */
export const trigramByNumber = ['', '乾', '兑', '离', '震', '巽', '坎', '艮', '坤']

export const trigramElements: Record<string, string> = {
  乾: '金',
  兑: '金',
  离: '火',
  震: '木',
  巽: '木',
  坎: '水',
  艮: '土',
  坤: '土',
}

/** Bottom line first; true is a yang (unbroken) line. */
export const trigramLines: Record<string, boolean[]> = {
  乾: [true, true, true],
  兑: [true, true, false],
  离: [true, false, true],
  震: [true, false, false],
  巽: [false, true, true],
  坎: [false, true, false],
  艮: [false, false, true],
  坤: [false, false, false],
}

/** The number of the trigram with these three lines, bottom line first. */
export const trigramOfLines = (lines: boolean[]) =>
  trigramByNumber.findIndex((name) => trigramLines[name]?.every((line, i) => line === lines[i]))
