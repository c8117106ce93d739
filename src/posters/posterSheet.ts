import { writeText } from '@/content/sharing/posterPen'

export type Pen = CanvasRenderingContext2D

/** In the units of the drawing; the file has `ratio` pixels to each. */
export const posterSize = { width: 300, height: 420, ratio: 2 }

/** One line around this middle height; what does not fit ends with "…". */
export function writeLine(pen: Pen, text: string, x: number, middle: number, width: number): void {
  writeText(pen, text, { x, y: middle - 10, width, lineHeight: 20, lines: 1 })
}
