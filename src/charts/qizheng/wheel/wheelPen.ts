import { modulo } from '@/charts/calendar/stemsBranches'
import { ink } from './colors'

/** The wheel is drawn on a square of this many units. */
export const wheelSide = 800
export const centre = wheelSide / 2

export interface Type {
  size: number
  color?: string
  weight?: number
}

type Point = [x: number, y: number]

const toRadians = (degrees: number) => (degrees * Math.PI) / 180

/** Longitude 0 lies to the right of the centre, and longitudes grow counter-clockwise. */
export const pointAt = (lon: number, radius: number): Point => [
  centre + radius * Math.cos(toRadians(lon)),
  centre - radius * Math.sin(toRadians(lon)),
]

/** Draws by longitude and radius. */
export function createWheelPen(canvas: CanvasRenderingContext2D) {
  function stroke(color: string, width: number) {
    canvas.strokeStyle = color
    canvas.lineWidth = width
    canvas.stroke()
  }

  function line(from: Point, to: Point, color: string, width = 1, dashes: number[] = []) {
    canvas.beginPath()
    canvas.moveTo(...from)
    canvas.lineTo(...to)
    canvas.setLineDash(dashes)
    stroke(color, width)
    canvas.setLineDash([])
  }

  function text(
    words: string,
    at: Point,
    { size, color = ink, weight = 400 }: Type,
    align: CanvasTextAlign = 'center',
  ) {
    canvas.font = `${weight} ${size}px sans-serif`
    canvas.fillStyle = color
    canvas.textAlign = align
    canvas.textBaseline = 'middle'
    canvas.fillText(words, ...at)
  }

  return {
    line,
    text,
    spoke: (lon: number, [inner, outer]: [number, number], color: string, width = 1, dashes: number[] = []) =>
      line(pointAt(lon, inner), pointAt(lon, outer), color, width, dashes),

    circle(radius: number, color: string, width = 1) {
      canvas.beginPath()
      canvas.arc(centre, centre, radius, 0, 2 * Math.PI)
      stroke(color, width)
    },

    band(from: number, to: number, [inner, outer]: [number, number], color: string) {
      canvas.beginPath()
      canvas.arc(centre, centre, outer, -toRadians(from), -toRadians(to), true)
      canvas.arc(centre, centre, inner, -toRadians(to), -toRadians(from))
      canvas.fillStyle = color
      canvas.fill()
    },

    /**
     * Upright characters along the radius, in places from `radius` inwards, `gap` apart. They read downwards or to the
     * right, so in the lower right half of the wheel they begin at the inner end.
     */
    stacked(words: string, lon: number, radius: number, gap: number, type: Type) {
      const characters = modulo(lon - 45, 360) < 180 ? [...words] : [...words].reverse()
      for (const [i, character] of characters.entries()) text(character, pointAt(lon, radius - i * gap), type)
    },

    /** A text that runs along the radius, and never upside down. */
    radial(words: string | number, lon: number, radius: number, type: Type) {
      const angle = modulo(-lon, 360)
      canvas.save()
      canvas.translate(...pointAt(lon, radius))
      canvas.rotate(toRadians(angle > 90 && angle < 270 ? angle - 180 : angle))
      text(String(words), [0, 0], type)
      canvas.restore()
    },
  }
}

export type WheelPen = ReturnType<typeof createWheelPen>
