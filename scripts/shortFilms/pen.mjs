// A scene draws the moment `time`, in seconds, on 360 by 640. Narrow phones cut off 32 at each side, and the feed lays
// its words over all below 480.
const canvas = Object.assign(document.createElement('canvas'), { width: 540, height: 960 })
export const pen = canvas.getContext('2d', { willReadFrequently: true })
pen.scale(1.5, 1.5)
Object.assign(pen, { lineCap: 'round', lineJoin: 'round', textAlign: 'center', textBaseline: 'middle' })

export const [ink, paper, red, gold] = ['#2b2521', '#f2e9d6', '#c8403c', '#dcc08a']
export const fullTurn = 2 * Math.PI

/** 0 before `from`, 1 when `length` seconds have passed. */
export const during = (time, from, length = 0.6) => Math.min(1, Math.max(0, (time - from) / length))
export const eased = (share) => share * share * (3 - 2 * share)
/** Between 0 and 1, and always the same for a number. */
export const chance = (number) => Math.abs(Math.sin(number * 127.1 + 3) * 43_758.5) % 1
export const around = (x, y, radius, angle) => [x + radius * Math.sin(angle), y - radius * Math.cos(angle)]
export const times = (count, draw) => Array.from({ length: Math.floor(count) }, (_, index) => draw(index))

/** Draws with another origin, turn or opacity. */
export function within({ x = 0, y = 0, turn = 0, alpha = 1 }, draw) {
  pen.save()
  pen.translate(x, y)
  pen.rotate(turn)
  pen.globalAlpha *= alpha
  draw()
  pen.restore()
}

export function box(x, y, width, height, colour) {
  pen.fillStyle = colour
  pen.fillRect(x, y, width, height)
}

/** The ground, lit by a lamp. */
export function ground(lit, dark, x = 170, y = 250) {
  const light = pen.createRadialGradient(x, y, 20, x, y, 420)
  light.addColorStop(0, lit)
  light.addColorStop(1, dark)
  box(0, 0, 360, 640, light)
}

/** Filled, or outlined when it has a width. */
export function shape(outline, colour, width) {
  const path = new Path2D(outline)
  Object.assign(pen, { fillStyle: colour, strokeStyle: colour, lineWidth: width ?? 1 })
  if (width) pen.stroke(path)
  else pen.fill(path)
}

export function disc(x, y, radius, colour, width) {
  const path = new Path2D()
  path.arc(x, y, radius, 0, fullTurn)
  shape(path, colour, width)
}

export function words(text, x, y, size, colour, alpha = 1) {
  within({ alpha }, () => {
    Object.assign(pen, { font: `700 ${size}px "Noto Serif SC"`, fillStyle: colour })
    pen.fillText(text, x, y)
  })
}

/** A column of characters, of which `share` has been written. */
export function upright(text, x, y, size, colour, share = 1) {
  for (const [index, character] of [...text].entries())
    words(character, x, y + index * size * 1.2, size, colour, during(share * text.length, index, 1))
}

/** One line after the other, each for an equal part of the film. */
export function captions(time, lines, colour = gold) {
  const each = 12 / lines.length
  const index = Math.floor(time / each)
  words(lines[index], 180, 96, 17, colour, during(time, index * each - 0.1, 0.4))
}
