export const isThreeCharacters = (text: string) => /^[\u3400-\u4dbf\u4e00-\u9fff]{3}$/.test(text)

const numerals = '零一二三四五六七八九'

/** 1 to 999: 十五, 一百零五, 一百一十五. */
export function toChineseNumeral(number: number): string {
  const [hundreds, tens, units] = [...String(number).padStart(3, '0')].map(Number)
  const last = units ? numerals[units] : ''
  const belowHundred = tens ? `${numerals[tens]}十${last}` : last
  if (!hundreds) return belowHundred.replace(/^一十/, '十')
  return `${numerals[hundreds]}百${!tens && units ? '零' : ''}${belowHundred}`
}

/** Some signs of the book leave a bracket open. */
export function closeBracket(text: string): string {
  const count = (brackets: RegExp) => text.match(brackets)?.length ?? 0
  return count(/[（(]/g) > count(/[）)]/g) ? `${text})` : text
}

export function colourOfLuck(luck: string): string {
  if (luck.startsWith('上')) return 'var(--brand)'
  return luck.startsWith('下') ? 'var(--text-soft)' : '#b45309'
}
