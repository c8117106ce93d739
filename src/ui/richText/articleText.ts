/** The body of an article while it is being written: lines, "## " headings, and "[图1]" where the first picture stands. */
export interface ArticleBodyText {
  text: string
  images: string[]
}

export const escapeHtml = (text: string): string =>
  text.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('>', '&gt;')

/** Without blank ones, and without the blanks around them. */
export const splitLines = (text: string): string[] =>
  text
    .split(/\r\n?|\n/)
    .map((line) => line.trim())
    .filter(Boolean)

export const plainTextToParagraphs = (text: string): string =>
  splitLines(text)
    .map((line) => `<p>${escapeHtml(line)}</p>`)
    .join('')

/** What is sent to the server. A picture that no line places stands at the end. */
export function buildArticleHtml(text: string, images: string[]): string {
  const unplaced = new Set(images.keys())
  const picture = (index: number) => {
    unplaced.delete(index)
    return images[index] ? `<img src="${escapeHtml(images[index]).replaceAll('"', '&quot;')}" />` : ''
  }
  const body = splitLines(text).map((line) => {
    const [, marks, heading] = /^(##|###)\s+(.+)$/.exec(line) ?? []
    if (heading) return `<h${marks.length}>${escapeHtml(heading)}</h${marks.length}>`
    return line
      .split(/(\[图\d+\])/)
      .map((piece) => {
        const [, number] = /^\[图(\d+)\]$/.exec(piece) ?? []
        return number ? picture(Number(number) - 1) : plainTextToParagraphs(piece)
      })
      .join('')
  })
  return [...body, ...[...unplaced].map(picture)].join('')
}

const blocks = /^(P|DIV|SECTION|BLOCKQUOTE|LI|H[456])$/

/** Reads an article back for its writer, also one that was written elsewhere. */
export function parseArticleHtml(content: string): ArticleBodyText {
  const html = content.includes('<') ? content : decodeHtmlEntities(content)
  if (!content.trim() || !html.includes('<')) return { text: content.trim() && content, images: [] }
  const images: string[] = []

  function write(node: Node): string {
    if (node.nodeType === Node.TEXT_NODE) return node.textContent ?? ''
    const { tagName } = node as Element
    if (tagName === 'SCRIPT' || tagName === 'STYLE') return ''
    if (tagName === 'IMG') {
      const address = (node as Element).getAttribute('src')?.trim()
      return address ? `\n[图${images.push(address)}]\n` : '\n'
    }
    const inner = [...node.childNodes].map(write).join('')
    if (tagName === 'BR') return '\n'
    if (tagName === 'H1' || tagName === 'H2') return `\n## ${inner.trim()}\n`
    if (tagName === 'H3') return `\n### ${inner.trim()}\n`
    return blocks.test(tagName) ? `${inner}\n` : inner
  }
  const text = write(new DOMParser().parseFromString(html, 'text/html').body)
    .replaceAll('\u00a0', ' ')
    .replace(/[ \t]+\n/g, '\n')
    .replace(/\n{3,}/g, '\n\n')
    .trim()
  return { text, images }
}

/** What stands under the title when the writer has written no summary. */
export const buildAutoExcerpt = (text: string): string =>
  text
    .replace(/\[图\d+\]/g, ' ')
    .replace(/^#{1,3}\s+/gm, '')
    .replace(/\s+/g, ' ')
    .trim()
    .slice(0, 100)

/** Turns "&lt;p&gt;" into "<p>", once. */
export function decodeHtmlEntities(text: string): string {
  if (!text.includes('&')) return text
  const field = new DOMParser()
    .parseFromString('<textarea></textarea>', 'text/html')
    .querySelector('textarea')!
  field.innerHTML = text.replaceAll('<', '&lt;')
  return field.value
}
