import { drawQrCode } from '@/ui/drawQrCode'
import { cornerFret, ridges } from '@/ui/ornaments'

type Pen = CanvasRenderingContext2D

/** The app's own type on a canvas: posterFont('serif', 32, 700). */
export function posterFont(family: 'serif' | 'sans', size: number, weight = 400): string {
  const families = getComputedStyle(document.documentElement).getPropertyValue(`--${family}`)
  return `${weight} ${size}px ${families.trim() || family}`
}

/** The value of a colour token, such as 'gold-text'. */
export const posterColour = (token: string): string =>
  getComputedStyle(document.documentElement).getPropertyValue(`--${token}`).trim()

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

/** The ground of all that is conferred: gilded paper in a frame with a fret in each corner. */
export function drawFretFrame(pen: Pen, width: number, height: number): void {
  const [inset, fret] = [15, 28]
  pen.fillStyle = posterColour('gold-tint')
  pen.fillRect(0, 0, width, height)
  pen.strokeStyle = posterColour('gold')
  pen.lineWidth = 1.6
  pen.strokeRect(10, 10, width - 20, height - 20)
  pen.lineWidth = 0.7
  const frame = new Path2D()
  for (const across of [1, -1]) {
    for (const down of [1, -1]) {
      const corner = new DOMMatrix([
        across,
        0,
        0,
        down,
        across > 0 ? inset : width - inset,
        down > 0 ? inset : height - inset,
      ])
      frame.addPath(new Path2D(cornerFret), corner.scale(fret / 40))
      frame.addPath(new Path2D(`M${fret} 0H${width / 2 - inset}M0 ${fret}V${height / 2 - inset}`), corner)
    }
  }
  pen.stroke(frame)
}

/** Far hills from side to side of that frame. */
export function drawRidges(pen: Pen, width: number, y: number): void {
  pen.strokeStyle = posterColour('gold')
  pen.lineWidth = 0.7
  for (const [index, ridge] of ridges.entries()) {
    const line = new Path2D()
    line.addPath(new Path2D(ridge), new DOMMatrix([(width - 30) / 300, 0, 0, 0.8, 15, y]))
    pen.globalAlpha = 0.8 - index * 0.1
    pen.stroke(line)
  }
  pen.globalAlpha = 1
}

/** False when there is no link: the caller then draws something else. */
export const drawLinkCode = (pen: Pen, link: string, x: number, y: number, side: number): boolean =>
  drawQrCode(pen, link, x, y, side, { padding: 5, radius: 3 })
