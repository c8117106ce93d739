export interface DescriptionBlock {
  kind: 'heading' | 'bold' | 'bullet' | 'numbered' | 'paragraph' | 'break'
  text: string
}

/** One line of the light markup in which hosts describe a live. */
export function toDescriptionBlock(line: string): DescriptionBlock {
  const plain = line.replaceAll('**', '')
  if (line.startsWith('### ')) return { kind: 'heading', text: line.slice(4) }
  if (line.startsWith('**') && line.endsWith('**')) return { kind: 'bold', text: plain }
  if (line.startsWith('- ')) return { kind: 'bullet', text: line.slice(2) }
  if (/^\d+\./.test(line)) return { kind: 'numbered', text: plain }
  return { kind: line ? 'paragraph' : 'break', text: line }
}
