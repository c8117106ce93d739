export type PostBodyBlock =
  | { kind: 'h2' | 'quote' | 'li' | 'oli' | 'bold' | 'em'; text: string }
  | { kind: 'hr' }
  | { kind: 'p'; segments: { text: string; bold: boolean }[] }

const prefixes = [
  ['h2', /^## /],
  ['quote', /^> /],
  ['li', /^- /],
  ['oli', /^\d+\.\s/],
] as const

function readLine(line: string): PostBodyBlock {
  for (const [kind, prefix] of prefixes)
    if (prefix.test(line)) return { kind, text: line.replace(prefix, '') }
  if (line.startsWith('---')) return { kind: 'hr' }
  if (line.startsWith('**') && line.endsWith('**')) return { kind: 'bold', text: line.slice(2, -2) }
  if (line.startsWith('*') && line.endsWith('*')) return { kind: 'em', text: line.slice(1, -1) }
  const segments = line.split(/\*\*(.+?)\*\*/).map((text, index) => ({ text, bold: index % 2 === 1 }))
  return { kind: 'p', segments: segments.filter(({ text }) => text) }
}

/** The small markup of a post: each line is one block. */
export const parsePostBody = (content: string): PostBodyBlock[] =>
  content
    .split(/\r\n?|\n/)
    .map((line) => line.trim())
    .filter(Boolean)
    .map(readLine)
