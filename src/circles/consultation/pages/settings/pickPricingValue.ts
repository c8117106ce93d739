import type { Prices } from '@/circles/consultation/pricing'
import { readCount } from '@/core/format'
import { chooseAction, prompt, toast } from '@/platform/dialogs'

interface Picker {
  title: string
  presets: [label: string, value: number][]
  placeholder: string
  range: [least: number, most: number]
}

const coins = (closed: string, unit: string, prices: number[]): Pick<Picker, 'presets' | 'range'> => ({
  presets: [
    [`${closed}（关闭）`, 0],
    ...prices.map((price): [string, number] => [`${price} ${unit}`, price]),
  ],
  range: [0, 100_000],
})

const pickers: Record<keyof Prices, Picker> = {
  questionPriceCoin: {
    title: '图文提问价',
    placeholder: '输入提问价（金币）',
    ...coins('不接提问', '金币/次', [30, 50, 100, 200, 500]),
  },
  peekPriceCoin: {
    title: '围观价',
    placeholder: '输入围观价（金币）',
    ...coins('不开放围观', '金币/次', [5, 10, 20, 50]),
  },
  callPricePerMinuteCoin: {
    title: '连麦价',
    placeholder: '输入连麦价（金币/分钟）',
    ...coins('不接连麦', '金币/分钟', [10, 20, 50, 100]),
  },
  questionTimeoutHours: {
    title: '响应时限',
    placeholder: '输入小时数（1-720）',
    presets: [
      ['24 小时', 24],
      ['48 小时', 48],
      ['72 小时（默认）', 72],
      ['5 天', 120],
      ['7 天', 168],
    ],
    range: [1, 720],
  },
}

/** Undefined when the person cancels, or types what the field cannot hold. */
export async function pickPricingValue(field: keyof Prices): Promise<number | undefined> {
  const {
    title,
    presets,
    placeholder,
    range: [least, most],
  } = pickers[field]
  const chosen = await chooseAction([...presets.map(([label]) => label), '自定义…'], title)
  if (chosen === undefined) return
  if (presets[chosen]) return presets[chosen][1]
  const typed = await prompt({ title, placeholder })
  if (typed === undefined) return
  const value = readCount(typed, least)
  if (value !== undefined && value <= most) return value
  void toast(`请填 ${least}-${most} 的整数`)
}
