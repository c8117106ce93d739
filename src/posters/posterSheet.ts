import { writeText } from '@/content/sharing/posterPen'
import { drawQrCode } from '@/ui/drawQrCode'

export type Pen = CanvasRenderingContext2D

/** In the units of the drawing; the file has `ratio` pixels to each. */
export const posterSize = { width: 300, height: 420, ratio: 2 }

/** One line around this middle height; what does not fit ends with "…". */
export function writeLine(pen: Pen, text: string, x: number, middle: number, width: number): void {
  writeText(pen, text, { x, y: middle - 10, width, lineHeight: 20, lines: 1 })
}

/** Drawn in pixels: rounded to the units of the drawing, some squares would be twice as wide as others. */
export function drawLinkCode(pen: Pen, link: string, left: number, top: number, side: number): void {
  const { a: scale } = pen.getTransform()
  pen.save()
  pen.resetTransform()
  drawQrCode(pen, link, left * scale, top * scale, side * scale, { padding: 5 * scale, radius: 3 * scale })
  pen.restore()
}
