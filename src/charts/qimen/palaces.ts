/** The outer palaces clockwise around the board, from the bottom middle. */
export const palaceRingOrder = [1, 8, 3, 4, 9, 2, 7, 6]

export const palaceNames: Partial<Record<number, string>> = {
  1: '坎1宫',
  2: '坤2宫',
  3: '震3宫',
  4: '巽4宫',
  5: '中5宫',
  6: '乾6宫',
  7: '兑7宫',
  8: '艮8宫',
  9: '离9宫',
}

/** On the board the first branch carries the palace's heaven stem and the second its earth stem. */
export const palaceBranches: Partial<Record<number, string[]>> = {
  1: ['子'],
  2: ['未', '申'],
  3: ['卯'],
  4: ['辰', '巳'],
  5: [],
  6: ['戌', '亥'],
  7: ['酉'],
  8: ['丑', '寅'],
  9: ['午'],
}

/** The trigram of the early heaven that stands at each palace. */
export const earlyHeavenPalaces: Partial<Record<number, string>> = {
  1: '坤',
  2: '巽',
  3: '离',
  4: '兑',
  5: '',
  6: '艮',
  7: '坎',
  8: '震',
  9: '乾',
}

/** The numbers that a reader takes from a palace (取数). */
export const palaceNumbers: Partial<Record<number, string>> = {
  1: '1，6',
  2: '2，5，8',
  3: '3，8',
  4: '4，9',
  5: '5，10',
  6: '1，4，6，9',
  7: '2，7',
  8: '5，8，10',
  9: '3，4，9',
}

export const palaceElements: Partial<Record<number, string>> = {
  1: '水',
  2: '土',
  3: '木',
  4: '木',
  5: '土',
  6: '金',
  7: '金',
  8: '土',
  9: '火',
}

/** One palace for a branch, none for anything else. */
export const palacesOfBranch = (branch: string) =>
  palaceRingOrder.filter((palace) => palaceBranches[palace]!.includes(branch))

export const palaceDirections: Partial<Record<number, string>> = {
  1: '正北',
  2: '西南',
  3: '正东',
  4: '东南',
  5: '中央',
  6: '西北',
  7: '正西',
  8: '东北',
  9: '正南',
}
