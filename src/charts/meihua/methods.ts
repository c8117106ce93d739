/** The casting methods in the order of their sheet, each with the lines that explain it. */
export const meihuaMethods = [
  {
    key: 'time',
    label: '时间起卦',
    notes: [
      '起卦方法（月日数为农历）：',
      '上卦：（年支数+月数+日数）÷8 所得余数为上卦',
      '下卦：（年支数+月数+日数+时支数）÷8 所得余数为下卦',
      '动爻：（年支数+月数+日数+时支数）÷6 所得余数',
    ],
  },
  { key: 'manual', label: '手动指定', notes: [] },
  {
    key: 'number1',
    label: '数字起卦1',
    notes: [
      '起卦算法：一组数字个数为偶数，则平分为二，以前一半数字之和除以8取余数得上卦，以后一半数字之和除以8取余数得下卦，上下卦数相加除以6取余数为动爻数。若一组数其数字个数为奇，划分时前部分数字比后部分少一个数字。',
    ],
  },
  {
    key: 'number2',
    label: '数字起卦2',
    notes: ['起卦算法：第1数÷8 所得余数为上卦，第2数÷8 所得余数为下卦，第3数÷6 所得余数为动爻。'],
  },
  {
    key: 'auto',
    label: '自动起卦',
    notes: ['自动起卦：系统随机生成卦象与动爻，适合心中默念所测之事后起卦。'],
  },
] as const

export type MeihuaMode = (typeof meihuaMethods)[number]['key']
