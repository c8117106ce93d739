import type { Luck } from '@/charts/almanac/luck'
import type { WallClock } from '@/charts/calendar/wallClock'

export const namingStyles = [
  { key: 'classic', label: '诗词经典', desc: '取自诗经楚辞唐诗宋词，有出处可溯源' },
  { key: 'steady', label: '沉稳大气', desc: '端方厚重，适合传统家风' },
  { key: 'fresh', label: '清新雅致', desc: '灵动秀气，音韵柔美' },
  { key: 'auspicious', label: '寓意吉祥', desc: '福禄安康，直取吉意' },
] as const

export const fixedCharPositions = [
  { key: 'middle', label: '中间字' },
  { key: 'last', label: '末尾字' },
] as const

export const nameTypeLabel = (nameType: string) => (nameType === 'single' ? '单字名' : '双字名')

/** Reads "2026-01-01 08:05", "2026-1-1 8:05" and "2026-01-01T08:05". */
export function parseBirth(text: string): WallClock | undefined {
  const fields = /^(\d{4})-(\d{1,2})-(\d{1,2})[ T](\d{1,2}):(\d{1,2})$/.exec(text)
  if (!fields) return undefined
  const [year, month, day, hour, minute] = fields.slice(1).map(Number)
  return { year, month, day, hour, minute }
}

const signStarts = [20, 19, 21, 20, 21, 22, 23, 23, 23, 24, 23, 22]
const signs = [
  ...['摩羯座', '水瓶座', '双鱼座', '白羊座', '金牛座', '双子座'],
  ...['巨蟹座', '狮子座', '处女座', '天秤座', '天蝎座', '射手座'],
]

/** The sign of a civil day; each month's next sign begins around its 20th. */
export const zodiacSignFor = (month: number, day: number) =>
  signs[(month - 1 + (day >= signStarts[month - 1] ? 1 : 0)) % 12]

/** Whether a word on luck is good, bad or neither. */
export function luckTone(luck: string): Luck {
  if (luck.includes('吉') && !luck.includes('不')) return 'good'
  return luck.includes('凶') || luck.includes('不') ? 'bad' : 'neutral'
}
