/** The sixteen palaces clockwise round the board: twelve branches, and trigrams in the corners. */
export const taiyiPalaceNames = [...'子丑艮寅卯辰巽巳午未坤申酉戌乾亥']

export const taiyiPalaceSpirits = [
  ...['地主', '阳德', '和德', '吕申', '高丛', '太阳', '大炅', '大神'],
  ...['大威', '天道', '大武', '武德', '太簇', '阴主', '阴德', '大义'],
]

export const taiyiPalaceNumbers = [8, 3, 3, 3, 4, 9, 9, 9, 2, 7, 7, 7, 6, 1, 1, 1]
