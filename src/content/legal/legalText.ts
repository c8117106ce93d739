import type { DocumentBlock, DocumentSection, TextRun } from '@/ui/documentBlocks'

/** Lines of plain text: "# " begins a section, "- " an item of a list, and "**" encloses what is bold. */
export type LegalText = string

export interface LegalSection extends DocumentSection {
  level: 2
}

export function parseBoldRuns(line: string): TextRun[] {
  // What was enclosed stands at the odd places.
  const runs = line
    .split(/\*\*([^*]+)\*\*/)
    .map((text, place): TextRun => (place % 2 ? { text, bold: true } : { text }))
    .filter(({ text }) => text)
  return runs.length ? runs : [{ text: line }]
}

export function parseLegalText(text?: LegalText | null): LegalSection[] {
  const sections: LegalSection[] = []
  let openList: string[] | undefined

  function beginSection(title: string): LegalSection {
    const section: LegalSection = { id: `sec-${sections.length}`, title, level: 2, blocks: [] }
    sections.push(section)
    return section
  }
  const add = (block: DocumentBlock) => (sections.at(-1) ?? beginSection('')).blocks.push(block)

  for (const line of (text ?? '').split('\n').map((one) => one.trim())) {
    const heading = /^#{1,4}\s+(.+)/.exec(line)?.[1]
    const item = /^[-*]\s+(.+)/.exec(line)?.[1]
    if (!item) openList = undefined
    if (heading) beginSection(heading)
    else if (item && openList) openList.push(item)
    else if (item) {
      openList = [item]
      add({ type: 'ul', items: openList })
    } else if (line) add({ type: 'p', runs: parseBoldRuns(line) })
  }
  return sections
}
