const count = (text: string, marks: RegExp) => text.match(marks)?.length ?? 0
const isInQuotation = (text: string) => count(text, /[“‘「『]/g) > count(text, /[”’」』]/g)

/** Splits a long answer of the AI into a lead, which is always shown, and the rest, which may be empty. */
export function splitReadableAnswer(answer = ''): { lead: string; detail: string } {
  const text = answer
    .replace(/\r\n?/g, '\n')
    .replace(/^#{1,6}\s+/gm, '')
    .replace(/(\*\*|__)(.+?)\1/gs, '$2')
    .trim()
  const whole = { lead: text, detail: '' }
  if (text.length <= 140) return whole

  const firstLine = text.indexOf('\n')
  const firstSentence = [...text.matchAll(/[。！？!?][”’"'」』]*/g)]
    .map((end) => end.index + end[0].length)
    .find((end) => end >= 12 && end <= 140 && !isInQuotation(text.slice(0, end)))
  const split = firstLine >= 24 && firstLine <= 140 ? firstLine : firstSentence
  if (!split) return whole
  const detail = text.slice(split).trim()
  return detail.length < 36 ? whole : { lead: text.slice(0, split).trim(), detail }
}
