/** The engine names a palace by its place in this list. */
export const xiaoliurenPalaceNames = ['大安', '留连', '速喜', '赤口', '小吉', '空亡']

export const xiaoliurenPalaceElements: Record<string, string> = {
  大安: '木',
  留连: '土',
  速喜: '火',
  赤口: '金',
  小吉: '水',
  空亡: '土',
}

/** The palaces in the order in which the screen shows them. */
export const xiaoliurenGridOrder = [1, 2, 3, 0, 5, 4]
