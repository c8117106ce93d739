const splitLines = (text: string) =>
  text
    .split(/[\r\n]+/)
    .map((line) => line.trim())
    .filter(Boolean)

/**
 * The paragraphs of a chapter; one that is a single line is cut after its sentences. Bookmarks, notes and the
 * server's segments all count by this list.
 */
export function splitChapterText(text: string): string[] {
  const lines = splitLines(text)
  return lines.length > 1 ? lines : splitLines(text.replace(/[。！？；]/g, '$&\n'))
}
