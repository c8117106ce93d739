import { buildArticleHtml, escapeHtml } from '@/ui/richText/articleText'
import type { Article } from './articleRecord'

const texts = import.meta.glob<string>('./texts/*.txt', { query: '?raw', import: 'default' })

/** The texts are written as in the editor, and know quotations besides: "> first line / second line | source". */
function writeLine(line: string, pictures: string[]): string {
  const [, number] = /^\[图(\d+)\]$/.exec(line) ?? []
  if (number) return buildArticleHtml('', [pictures[Number(number) - 1]])
  if (!line.startsWith('> ')) return buildArticleHtml(line, [])
  const [quoted, source] = escapeHtml(line.slice(2)).split(' | ')
  return `<blockquote><p>${quoted.replaceAll(' / ', '<br>')}</p><p>${source}</p></blockquote>`
}

export async function readWholeArticle({ id, content, rest }: Article): Promise<string> {
  if (!rest) return content
  const lines = (await texts[`./texts/${id}.txt`]()).split('\n')
  return content + lines.map((line) => writeLine(line, rest.pictures)).join('')
}

export const listParagraphs = (html: string): string[] => html.split(/<[^>]*>/).filter((text) => text.trim())

export const listPictures = ({ content, rest }: Article): string[] =>
  rest?.pictures ??
  [...content.matchAll(/<img src="([^"]+)"/g)].map(([, address]) => address.replaceAll('&amp;', '&'))
