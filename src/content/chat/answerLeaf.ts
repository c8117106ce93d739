import { type AgentTheme, agentThemes } from '@/content/agents/agentThemes'

/** Of a list. The figures of 3.5 克, 23:00, 1949 年 and 3 天 belong to what is said. */
const numbering = /^[ \t]*(?:\d{1,2}(?:[、)]|[.：:](?!\d))|[①-⑩][、.)：: \t])[、.)：: \t]*/gm

const cut = (text: string, length: number) => (text.length > length ? `${text.slice(0, length)}…` : text)

/** An answer without its markup: its first line, up to four more, and all of it when that is much more. */
export function shapeAnswerText(content: string) {
  const text = content
    .replace(/```(?:[\w+-]*\n)?([\s\S]*?)```/g, '$1')
    .replace(/(\*\*|__)(.+?)\1/g, '$2')
    .replace(/^(#{1,6}[ \t]*)?([ \t]*[-*•][ \t]+)?/gm, '')
    .replace(numbering, '')
    .trim()
  const lines = text.split(/[\r\n]+/).flatMap((line) => line.trim() || [])
  const lead = cut(lines[0] ?? '我已经按这个领域的专业方法，为你整理好本次回答。', 108)
  const points = lines.filter((line) => line !== lines[0]).slice(0, 4)
  return {
    lines,
    lead,
    points: points.map((point) => cut(point, 68)),
    hasMore: text.length > lead.length + 28,
  }
}

/** A few words in one line need no leaf. */
export const isLongAnswer = (content: string): boolean => content.length >= 180 || content.includes('\n')

const glyphsByName: [RegExp, string][] = [
  [/闻溪/, `${agentThemes.GUIDE.glyph}导`],
  [/客服/, '答助'],
  [/典故/, '源考'],
  [/古籍|句读/, '句读'],
  [/诗词/, '诗境'],
  [/写作/, '文章'],
  [/节气/, '节候'],
  [/礼乐/, '礼序'],
  [/亲子|蒙学/, '童学'],
  [/规划/, '路学'],
  [/象数/, '数变'],
  [/易经|卦象/, '易象'],
]

/** The two characters at the head of an agent's leaf. */
export const findLeafGlyphs = (agentName: string, theme: AgentTheme): string =>
  glyphsByName.find(([words]) => words.test(agentName))?.[1] ?? `${theme.glyph}答`
