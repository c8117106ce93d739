/** Puts the markers of these pictures at the cursor, each on a line of its own, and says where the cursor is then. */
export function insertImageMarkers(text: string, numbers: number[], cursor = text.length) {
  const [before, after] = [text.slice(0, cursor), text.slice(cursor)]
  const written = [
    before,
    before && !before.endsWith('\n') ? '\n' : '',
    numbers.map((number) => `[图${number}]`).join('\n'),
    after && !after.startsWith('\n') ? '\n' : '',
  ].join('')
  return { text: written + after, cursor: written.length }
}

/** The later pictures move up by one. */
export const removeImageMarker = (text: string, removed: number): string =>
  text
    .replace(/\[图(\d+)\]/g, (marker, digits) => {
      const number = Number(digits)
      if (number === removed) return ''
      return number > removed ? `[图${number - 1}]` : marker
    })
    .replace(/\n{3,}/g, '\n\n')

export const appendParagraph = (text: string, added: string): string =>
  `${[text.trimEnd(), added].filter(Boolean).join('\n\n')}\n`
