type Pen = CanvasRenderingContext2D

/** The app's own type on a canvas: posterFont('serif', 32, 700). */
export function posterFont(family: 'serif' | 'sans', size: number, weight = 400): string {
  const families = getComputedStyle(document.documentElement).getPropertyValue(`--${family}`)
  return `${weight} ${size}px ${families.trim() || family}`
}

const closingMarks = '，。、；：！？”’》〉」』）'

/** Breaks a text into lines of this width, in the pen's font. The last line allowed ends with "…" when there is more. */
export function wrapText(pen: Pen, text: string, width: number, lines = Number.POSITIVE_INFINITY): string[] {
  const fits = (line: string) => pen.measureText(line).width <= width
  const wrapped: string[] = []
  for (const paragraph of text.split('\n')) {
    let line = ''
    for (const character of paragraph) {
      if (line && !fits(line + character)) {
        // An opening mark never ends a line, and a closing mark never begins one: it takes the character before it along.
        const toCarry = closingMarks.includes(character)
          ? /(?<=.)[“‘《〈「『（]*.$/u
          : /(?<=.)[“‘《〈「『（]+$/u
        const carried = toCarry.exec(line)?.[0] ?? ''
        wrapped.push(line.slice(0, line.length - carried.length))
        line = carried
      }
      line += character
    }
    wrapped.push(line)
  }
  if (wrapped.length <= lines) return wrapped
  let last = wrapped[lines - 1]
  while (last && !fits(`${last}…`)) last = last.slice(0, -1)
  return [...wrapped.slice(0, lines - 1), `${last}…`]
}

export interface TextPlace {
  x: number
  /** The top of the first line. */
  y: number
  width: number
  lineHeight: number
  lines?: number
}

/** Writes a text that may need several lines; answers where the next thing may begin. */
export function writeText(pen: Pen, text: string, { x, y, width, lineHeight, lines }: TextPlace): number {
  const wrapped = wrapText(pen, text, width, lines)
  pen.textBaseline = 'middle'
  for (const [index, line] of wrapped.entries()) pen.fillText(line, x, y + (index + 0.5) * lineHeight)
  pen.textBaseline = 'alphabetic'
  return y + wrapped.length * lineHeight
}

/** Fills the place with the middle of a picture. */
export function drawPicture(
  pen: Pen,
  picture: HTMLImageElement,
  x: number,
  y: number,
  width: number,
  height: number,
  radius = 0,
): void {
  const scale = Math.max(width / picture.naturalWidth, height / picture.naturalHeight)
  const [cutWidth, cutHeight] = [width / scale, height / scale]
  pen.save()
  pen.beginPath()
  pen.roundRect(x, y, width, height, radius)
  pen.clip()
  pen.drawImage(
    picture,
    (picture.naturalWidth - cutWidth) / 2,
    (picture.naturalHeight - cutHeight) / 2,
    cutWidth,
    cutHeight,
    x,
    y,
    width,
    height,
  )
  pen.restore()
}

/** One to four red characters in their frame, as BrandSeal draws them. */
export function drawSeal(pen: Pen, chars: string, x: number, y: number, size: number): void {
  const shown = [...chars].slice(0, 4)
  const fontSize = size * ({ 1: 0.52, 4: 0.32 }[shown.length] ?? 0.36)
  const columns = shown.length > 2 ? 2 : 1
  const rows = Math.ceil(shown.length / columns)
  pen.save()
  pen.strokeStyle = '#c41e3a'
  pen.fillStyle = '#c41e3a'
  pen.lineWidth = size * 0.035
  pen.beginPath()
  pen.roundRect(x, y, size, size, size * 0.1)
  pen.stroke()
  pen.font = posterFont('serif', fontSize, 700)
  pen.textAlign = 'center'
  pen.textBaseline = 'middle'
  for (const [index, char] of shown.entries()) {
    const column = columns - 1 - Math.floor(index / rows) // read from the right
    const row = index % rows
    pen.fillText(
      char,
      x + size / 2 + (column - (columns - 1) / 2) * fontSize * 1.08,
      y + size / 2 + (row - (rows - 1) / 2) * fontSize * 1.08,
    )
  }
  pen.restore()
}
