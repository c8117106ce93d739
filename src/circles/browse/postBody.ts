import { splitLines } from '@/ui/richText/articleText'

export type PostBodyBlock =
  | { kind: 'h2' | 'quote' | 'li' | 'bold' | 'em'; text: string }
  /** The number is the writer's own: a list may go on after a few words, or begin anew. */
  | { kind: 'oli'; number: string; text: string }
  | { kind: 'hr' }
  | { kind: 'p'; segments: { text: string; bold: boolean }[] }

const prefixes = [
  ['h2', /^## /],
  ['quote', /^> /],
  ['li', /^- /],
] as const

function readLine(line: string): PostBodyBlock {
  for (const [kind, prefix] of prefixes)
    if (prefix.test(line)) return { kind, text: line.replace(prefix, '') }
  const [start, number] = /^(\d+)\.\s/.exec(line) ?? []
  if (start) return { kind: 'oli', number, text: line.slice(start.length) }
  if (line.startsWith('---')) return { kind: 'hr' }
  if (line.startsWith('**') && line.endsWith('**')) return { kind: 'bold', text: line.slice(2, -2) }
  if (line.startsWith('*') && line.endsWith('*')) return { kind: 'em', text: line.slice(1, -1) }
  const segments = line.split(/\*\*(.+?)\*\*/).map((text, index) => ({ text, bold: index % 2 === 1 }))
  return { kind: 'p', segments: segments.filter(({ text }) => text) }
}

/** The small markup of a post: each line is one block. */
export const parsePostBody = (content: string): PostBodyBlock[] => splitLines(content).map(readLine)

/** For a card or an excerpt: the words of a post without their markup. Lists keep their numbers and bullets. */
export const toPlainWords = (content: string): string =>
  splitLines(content)
    .flatMap((line) => {
      const block = readLine(line)
      if (block.kind === 'hr') return []
      if (block.kind === 'p') return block.segments.map(({ text }) => text).join('')
      if (block.kind === 'oli') return line
      return block.kind === 'li' ? `· ${block.text}` : block.text
    })
    .join('\n')
