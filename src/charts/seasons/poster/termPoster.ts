import { seasonExerciseGuide, seasonMoodGuide } from '@/charts/seasons/health/seasonGuides'
import { seasonPalette } from '@/charts/seasons/terms/seasonPalette'
import type { SolarTermInfo } from '@/charts/seasons/terms/solarTermInfo'
import { posterFont, wrapText } from '@/content/sharing/posterPen'
import type { Poster } from '@/content/sharing/usePosterSaving'
import { ridges } from '@/ui/ornaments'

export type PosterVersion = 'personal' | 'lecturer'

export interface TermPosterContent {
  headline: string
  points: string[]
  footer: string
}

/** Only a lecturer's poster is signed. */
export function buildTermPosterContent(
  term: SolarTermInfo,
  version: PosterVersion,
  signature: string,
): TermPosterContent {
  const { name, season, meaning, poem } = term
  const foods = term.foods.slice(0, 3)
  if (version === 'personal')
    return {
      headline: name,
      points: [poem.lines[0].split(/[，。]/)[0], `${season}季 · 顺时而养`, foods.join(' · ')],
      footer: '愿你顺时而安',
    }
  return {
    headline: `${name} · ${meaning}`,
    points: [
      `饮食：宜${foods.join('、')}`,
      `导引：${seasonExerciseGuide[season].items[0]}`,
      `情志：${seasonMoodGuide[season].items[0]}`,
    ],
    footer: [signature.trim(), '顺时养生 · 讲师专属分享'].filter(Boolean).join(' · '),
  }
}

type Pen = CanvasRenderingContext2D

const [width, height] = [750, 1000]
const middle = width / 2

export const createTermPoster = (
  term: SolarTermInfo,
  content: TermPosterContent,
  dateLine?: string,
): Poster => ({
  name: `${term.name}海报`,
  width,
  height,
  ratio: 2,
  draw(pen) {
    drawSheet(pen, term)
    drawWords(pen, term, content, dateLine)
  },
})

/** Paper, frame, far hills, a diamond under the head and the ring of the seal. */
function drawSheet(pen: Pen, { season }: SolarTermInfo): void {
  const { color, bg } = seasonPalette[season]
  pen.fillStyle = bg
  pen.fillRect(0, 0, width, height)
  pen.fillStyle = color
  pen.fillRect(0, 0, width, 12)
  pen.strokeStyle = `${color}55`
  pen.lineWidth = 2
  pen.strokeRect(40, 48, 670, 904)

  pen.save()
  pen.transform(670 / 300, 0, 0, 0.75, 40, 898)
  pen.lineWidth = 1.2
  for (const [index, ridge] of ridges.entries()) {
    pen.globalAlpha = 1 - index * 0.12
    pen.stroke(new Path2D(ridge))
  }
  pen.restore()

  pen.save()
  pen.translate(middle, 392)
  pen.rotate(Math.PI / 4)
  pen.fillRect(-7, -7, 14, 14)
  pen.restore()

  pen.strokeStyle = color
  pen.lineWidth = 3
  pen.beginPath()
  pen.arc(middle, 800, 34, 0, 2 * Math.PI)
  pen.stroke()
}

/** A headline that needs two lines breaks where the voice does, and not within a word. */
function breakAtComma(pen: Pen, text: string, lineWidth: number): string {
  const [first, ...more] = wrapText(pen, text, lineWidth)
  const comma = first.lastIndexOf('，')
  return more.length && comma > 0 ? `${text.slice(0, comma)}\n${text.slice(comma + 1)}` : text
}

function drawWords(
  pen: Pen,
  term: SolarTermInfo,
  { headline, points, footer }: TermPosterContent,
  dateLine?: string,
): void {
  const { color, desc } = seasonPalette[term.season]
  function dip(ink: string, font: string) {
    pen.fillStyle = ink
    pen.font = font
  }
  /** Answers the baseline of its last line. */
  function drawWrappedText(text: string, y: number, lineWidth: number, step: number): number {
    const lines = wrapText(pen, text, lineWidth)
    for (const [index, line] of lines.entries()) pen.fillText(line, middle, y + index * step)
    return y + (lines.length - 1) * step
  }
  pen.textAlign = 'center'

  dip(color, posterFont('serif', 120, 700))
  pen.fillText(term.name, middle, 240)
  dip('#6b6459', posterFont('sans', 30))
  pen.fillText(`${term.pinyin}  ·  ${term.season}季 · ${desc}`, middle, 300)
  dip('#8a8377', posterFont('sans', 26))
  if (dateLine) pen.fillText(dateLine, middle, 348)

  dip('#3a352d', posterFont('serif', 40, 700))
  let y = drawWrappedText(breakAtComma(pen, headline, 590), 470, 590, 58) + 70
  dip('#5a5347', posterFont('sans', 30))
  for (const point of points) y = drawWrappedText(point, y, 570, 46) + 54

  dip(color, posterFont('serif', 26, 700))
  pen.fillText('节气', middle, 809)
  // A long signature makes the line smaller rather than run over the frame.
  dip(color, posterFont('serif', 32, 700))
  pen.font = posterFont('serif', 32 * Math.min(1, 620 / pen.measureText(footer).width), 700)
  pen.fillText(footer, middle, 880)
}
