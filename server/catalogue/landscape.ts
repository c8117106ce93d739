import { seededRandom } from '@server/base/seededRandom'

const width = 640
const height = 360

/** The address of the picture that is painted from the name. */
export const landscape = (name: string) => `/api/v1/pictures/landscapes/${name}.svg`

/** Paper, wash and sun of an hour of the day. */
const moods = [
  ['#e9e4d6', '#3f5a57', '#c4573a'],
  ['#dfe5e4', '#36506b', '#f7f3e6'],
  ['#efe0cf', '#7b4a36', '#d2603a'],
  ['#e6e3ea', '#554c6e', '#f6f1e2'],
  ['#e4e8da', '#4d6340', '#e0a24a'],
  ['#e8dfd8', '#5b4a4f', '#b9403f'],
]

/** A line of hills, from the left edge to the right one: three waves that do not fit each other. */
export function ridge(
  random: () => number,
  base: number,
  swell: number,
  right = width,
  bottom = height,
): string {
  const waves = [1.4, 3.1, 7.3].map((count, index) => ({
    count: count * (0.8 + random() * 0.4),
    shift: random() * 6.3,
    size: swell / 1.9 ** index,
  }))
  const points = Array.from({ length: 65 }, (_, step) => {
    const lift = waves.reduce(
      (sum, { count, shift, size }) => sum + Math.sin((step / 64) * count * 6.3 + shift) * size,
      0,
    )
    return `${((step / 64) * right).toFixed(1)},${(base - lift).toFixed(1)}`
  })
  return `M0,${bottom}L${points.join('L')}L${right},${bottom}Z`
}

const birds = (x: number, y: number) =>
  [0, 26, 44]
    .map((step, index) => `M${x + step},${y - index * 9}q7,-8 11,0q5,-8 12,-2`)
    .map((line) => `<path d="${line}" fill="none" stroke="#2f2a26" stroke-width="2" stroke-linecap="round"/>`)
    .join('')

const boat = (x: number, y: number) => `<g transform="translate(${x},${y})" fill="#2f2a26">
<path d="M0,0q34,13 74,-2q-8,13 -20,14h-36q-12,-2 -18,-12z"/><path d="M24,1q2,-15 15,-15t14,14z" opacity=".8"/>
<path d="M70,-28l-9,40" stroke="#2f2a26" stroke-width="2"/></g>`

/** Hills in mist, in ink; the same name always gives the same picture. */
export function paintLandscape(name: string): string {
  const draw = seededRandom(name)
  const random = () => draw(1000) / 1000
  const [paper, wash, sun] = moods[draw(moods.length) - 1]
  // A circle's cover also hangs upright: its middle third shows the whole sun, beside the name.
  const hangs = name.startsWith('circle-')
  const sunX = hangs ? 326 + random() * 62 : 110 + random() * 420
  const hills = [0, 1, 2, 3].map((layer) => {
    const path = ridge(random, 168 + layer * 46, 44 - layer * 7)
    return `<path d="${path}" fill="url(#mist)" opacity="${0.34 + layer * 0.2}"/>`
  })
  // The lower left corner belongs to the title that may stand on the picture.
  const afloat = hangs ? boat(330, 268) : boat(420, 296)
  const guest = random() < 0.5 ? birds(sunX > 320 ? 120 : 440, 92) : afloat
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${width}" height="${height}">
<defs><linearGradient id="mist" x2="0" y2="1"><stop stop-color="${wash}"/><stop offset=".75" stop-color="${wash}" stop-opacity=".12"/></linearGradient></defs>
<rect width="${width}" height="${height}" fill="${paper}"/>
<circle cx="${sunX.toFixed()}" cy="${(70 + random() * 40).toFixed()}" r="${(24 + random() * 12).toFixed()}" fill="${sun}" opacity=".88"/>
${hills.join('')}${guest}</svg>`
}
