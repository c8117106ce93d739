const pickNote = '直接指定卦象与动爻，适合复盘古例或已有卦象的情况。'

/** The ways of raising the hexagram in the order of the picker, each with the lines that explain it. */
export const xiaochengtuMethods = [
  { key: 'manual', label: '手动指定', notes: [pickNote] },
  {
    key: 'yao',
    label: '在线摇卦',
    notes: ['默想所问之事，点击开始排盘，系统随机成象六爻并定动爻。'],
  },
  { key: 'guaming', label: '卦名起卦', notes: [pickNote] },
  {
    key: 'number1',
    label: '数字起卦1',
    notes: ['数一除8取余为上卦，数二除8取余为下卦，两数之和除6取余为动爻。'],
  },
  {
    key: 'number2',
    label: '数字起卦2',
    notes: ['数一为上卦、数二为下卦（除8取余），数三除6取余为动爻。'],
  },
  {
    key: 'time',
    label: '时间起卦',
    notes: [
      '起卦算法（月日数为农历）：',
      '上卦：（年支数 + 月数 + 日数）÷ 8 所得余数为上卦',
      '下卦：（年支数 + 月数 + 日数 + 时支数）÷ 8 所得余数为下卦',
      '动爻：（年支数 + 月数 + 日数 + 时支数）÷ 6 所得余数为动爻',
    ],
  },
  { key: 'auto', label: '自动起卦', notes: ['系统随机生成上卦、下卦与动爻，适合快速起例学习。'] },
] as const

export type XiaochengtuMethodKey = (typeof xiaochengtuMethods)[number]['key']

/** What the central palace gathers: the four cardinal palaces, or all eight. */
export const centreModes = [
  { key: 'sizheng', label: '四正归藏' },
  { key: 'zhengyu', label: '正隅归藏' },
] as const

/** The trigrams whose qi rises; that of the other four falls. */
export const risingTrigrams = ['乾', '震', '艮', '离']

/** What the meeting of a palace's two trigrams says. */
export const xiaochengtuPatternNotes: Record<string, string> = {
  向心式: '天降地升、二气相交，气聚于内，主事有归拢可成之象。',
  离心式: '天升地降、二气相背，气散于外，主事有分离变动之象。',
  外引式: '天地皆升，其气外发，主事向外拓展、宜主动出击。',
  内引式: '天地皆降，其气内敛，主事宜收敛守成、静待时机。',
}
