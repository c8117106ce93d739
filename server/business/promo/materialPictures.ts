import { seededRandom } from '@server/base/seededRandom'
import { ridge } from '@server/catalogue/landscape'
import createQrCode from 'qrcode-generator'

export interface PosterArt {
  /** Two upright lines, read from the right. */
  verse: [string, string]
  source: string
  paper: string
  ink: string
}

const serif = 'Songti SC, Noto Serif SC, Noto Serif CJK SC, serif'

const escapeMarkup = (text: string) => text.replace(/[<>&]/g, (mark) => `&#${mark.charCodeAt(0)};`)

function drawCode(link: string, x: number, y: number, side: number): string {
  const code = createQrCode(0, 'M')
  code.addData(link)
  code.make()
  const places = [...Array(code.getModuleCount()).keys()]
  const dots = places.flatMap((row) =>
    places.filter((column) => code.isDark(row, column)).map((column) => `M${column + 3} ${row + 3}h1v1h-1z`),
  )
  const whole = places.length + 6
  return `<svg x="${x}" y="${y}" width="${side}" height="${side}" viewBox="0 0 ${whole} ${whole}" shape-rendering="crispEdges"><rect width="${whole}" height="${whole}" fill="#fff"/><path d="${dots.join('')}" fill="#2d2a26"/></svg>`
}

export const drawCodePicture = (link: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 600 600" width="600" height="600">${drawCode(link, 0, 0, 600)}</svg>`

export function drawPosterPicture(
  { verse, source, paper, ink }: PosterArt,
  name: string,
  link: string,
): string {
  const draw = seededRandom(source)
  const hills = [450, 495, 540].map((base) => ridge(() => draw(1000) / 1000, base, 34, 600, 620))
  const upright = (text: string, x: number, top: number, size: number) =>
    [...text]
      .map(
        (one, place) => `<text x="${x}" y="${top + place * size * 1.16}" font-size="${size}">${one}</text>`,
      )
      .join('')
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 600 800" width="1200" height="1600" font-family="${serif}" fill="${ink}">
<rect width="600" height="800" fill="${paper}"/><circle cx="150" cy="330" r="44" fill="#c4573a" opacity=".8"/>
${hills.map((path) => `<path d="${path}" opacity=".16"/>`).join('')}
<g text-anchor="middle"><g font-weight="700">${upright(verse[0], 500, 110, 54)}${upright(verse[1], 420, 150, 54)}</g>${upright(source, 350, 170, 22)}</g>
<text x="44" y="700" font-size="${Math.min(36, 340 / name.length)}" font-weight="700">${escapeMarkup(name)}</text>
<text x="44" y="742" font-size="22">扫码入站，一起读书</text>${drawCode(link, 416, 638, 144)}</svg>`
}
