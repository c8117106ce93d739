type Point = [x: number, y: number]

/** How a character is written, on a grid of 1024 whose y axis points up and whose top lies at 900. */
export interface StrokeData {
  /** The outline of each stroke as an SVG path, in writing order. */
  strokes: string[]
  /** The line along which the brush moves in each stroke. */
  medians: Point[][]
  /** Which strokes make the radical. */
  radStrokes?: number[]
}

/** So many strokes are written, and the next one has come so far, from 0 to 1. */
export interface WritingFrame {
  written: number
  progress: number
}

const grid = 1024
const gridTop = 900
const margin = 8
const brushWidth = 240
const inks = { unwritten: '#e7e0d5', written: '#7c2d12', radical: '#b45309' }
const pauses = { afterStroke: 260, afterCharacter: 1200 }

const scaleFor = (size: number) => (size - 2 * margin) / grid

const measure = (line: Point[] = []) =>
  line.slice(1).reduce((length, [x, y], i) => length + Math.hypot(x - line[i][0], y - line[i][1]), 0)

/** Tells how far the writing has come after so many milliseconds. A long stroke takes longer; after the last one it begins anew. */
export function timeWriting(
  { strokes, medians }: StrokeData,
  size: number,
): (elapsed: number) => WritingFrame {
  const durations = strokes.map((_, i) => 300 + (420 * measure(medians[i]) * scaleFor(size)) / size)
  const spans = durations.map(
    (duration, i) => duration + (i < strokes.length - 1 ? pauses.afterStroke : pauses.afterCharacter),
  )
  const round = spans.reduce((total, span) => total + span, 0)
  return (elapsed) => {
    let time = elapsed % round
    let stroke = 0
    while (stroke < spans.length - 1 && time >= spans[stroke]) time -= spans[stroke++]
    return time < durations[stroke]
      ? { written: stroke, progress: time / durations[stroke] }
      : { written: stroke + 1, progress: 0 }
  }
}

/** Gives the function that draws one frame on a square of this size. */
export function prepareWriting(pen: CanvasRenderingContext2D, data: StrokeData, size: number) {
  const strokes = data.strokes.map((outline, i) => {
    const points = data.medians[i] ?? []
    const median = new Path2D()
    for (const [x, y] of points) median.lineTo(x, y)
    const ink = data.radStrokes?.includes(i) ? inks.radical : inks.written
    return { outline: new Path2D(outline.toUpperCase()), median, length: measure(points), ink }
  })
  const scale = scaleFor(size)

  return ({ written, progress }: WritingFrame): void => {
    pen.clearRect(0, 0, size, size)
    pen.save()
    pen.transform(scale, 0, 0, -scale, margin, margin + gridTop * scale)
    pen.fillStyle = inks.unwritten
    for (const { outline } of strokes) pen.fill(outline)
    for (const { outline, ink } of strokes.slice(0, written)) {
      pen.fillStyle = ink
      pen.fill(outline)
    }
    const current = strokes[written]
    if (current?.length && progress) {
      // A broad brush follows the median, and only what falls within the outline is seen.
      pen.clip(current.outline)
      pen.strokeStyle = current.ink
      pen.lineWidth = brushWidth
      pen.lineCap = 'round'
      pen.lineJoin = 'round'
      pen.setLineDash([current.length * progress, 2 * current.length])
      pen.stroke(current.median)
    }
    pen.restore()
  }
}
