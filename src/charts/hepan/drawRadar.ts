import type { HepanAspect } from './hepanResult'

export const radarSize = { width: 300, height: 240 }

const centre = { x: 150, y: 114 }
const radius = 74
const red = '#c41e3a'

type Point = [x: number, y: number]

/** One axis for each aspect, the first straight up and the others clockwise. */
export function drawRadar(pen: CanvasRenderingContext2D, aspects: HepanAspect[]): void {
  function pointAt(axis: number, fraction: number): Point {
    const angle = (2 * Math.PI * axis) / aspects.length - Math.PI / 2
    return [centre.x + radius * fraction * Math.cos(angle), centre.y + radius * fraction * Math.sin(angle)]
  }
  function outline(corners: Point[]) {
    pen.beginPath()
    for (const corner of corners) pen.lineTo(...corner)
    pen.closePath()
    pen.stroke()
  }

  pen.strokeStyle = 'rgba(0,0,0,0.12)'
  for (const fraction of [0.33, 0.66, 1]) outline(aspects.map((_, axis) => pointAt(axis, fraction)))
  for (const axis of aspects.keys()) outline([pointAt(axis, 0), pointAt(axis, 1)])

  const corners = aspects.map(({ score }, axis) => pointAt(axis, score / 100))
  Object.assign(pen, { strokeStyle: red, fillStyle: 'rgba(196,30,58,0.2)', lineWidth: 2, lineJoin: 'round' })
  outline(corners)
  pen.fill()
  pen.fillStyle = red
  for (const corner of corners) {
    pen.beginPath()
    pen.arc(...corner, 2.5, 0, 2 * Math.PI)
    pen.fill()
  }

  Object.assign(pen, {
    fillStyle: '#8a8a8a',
    font: '11px sans-serif',
    textAlign: 'center',
    textBaseline: 'middle',
  })
  for (const [axis, { label, score }] of aspects.entries()) {
    const [x, y] = pointAt(axis, 1.26)
    // A label is wider than high: at the sides it stands further out, or it would lie on the grid.
    pen.fillText(`${label.slice(0, 4)} ${score}`, x + (x - centre.x) / 4, y)
  }
}
