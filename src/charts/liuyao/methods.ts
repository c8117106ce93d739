const numberNote = '注：有学者认为数字起卦不属于正宗六爻起卦方法，善用者用之。'

/** The casting methods in the order of the method sheet, each with the lines that explain it. */
export const liuyaoMethods = [
  { key: 'manual', label: '手动指定', notes: ['手动指定六爻阴阳与动爻，适合复盘他处所得之卦。'] },
  {
    key: 'coin',
    label: '在线摇卦',
    notes: ['请集中精力默想所占之事，点击铜钱开始旋转，再次点击可得一爻，反复六次。'],
  },
  { key: 'guaname', label: '卦名起卦', notes: ['直接选择本卦与变卦的上下卦，适合录入已知卦例。'] },
  {
    key: 'number1',
    label: '数字起卦1',
    notes: [
      '起卦算法：一组数字个数为偶数，则平分为二，以前一半数字之和除以8取余数得上卦，以后一半数字之和除以8取余数得下卦，上下卦数加时辰数除以6取余数为动爻数。若一组数其数字个数为奇，划分时前部分数字比后部分少一个数字。',
      numberNote,
    ],
  },
  {
    key: 'number2',
    label: '数字起卦2',
    notes: ['起卦算法：第1数÷8 所得余数为上卦，第2数÷8 所得余数为下卦，第3数÷6 所得余数为动爻。', numberNote],
  },
  {
    key: 'time',
    label: '时间起卦',
    notes: [
      '起卦算法（月日数为农历）：',
      '上卦：（年支数+月数+日数）÷8 所得余数为上卦',
      '下卦：（年支数+月数+日数+时支数）÷8 所得余数为下卦',
      '动爻：（年支数+月数+日数+时支数）÷6 所得余数',
      '注：有学者认为时间起卦属于梅花易数而非正宗六爻，善用者用之。',
    ],
  },
  {
    key: 'auto',
    label: '自动起卦',
    notes: ['注：自动起卦未必能准确反应求测者心意，仅供参考，善用者用之。'],
  },
] as const

export type LiuyaoMethodKey = (typeof liuyaoMethods)[number]['key']

/** In the order of the trigram numbers. The whole label, symbol included, is what a cast by names sends. */
export const trigramPickerLabels = [
  ...['乾卦 ☰', '兑卦 ☱', '离卦 ☲', '震卦 ☳'],
  ...['巽卦 ☴', '坎卦 ☵', '艮卦 ☶', '坤卦 ☷'],
]
