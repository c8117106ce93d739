import {
  drawFretFrame,
  drawLinkCode,
  drawRidges,
  drawSeal,
  posterColour,
  posterFont,
  wrapText,
} from '@/content/sharing/posterPen'
import { BrandConfig } from '@/core/config/brandConfig'
import { medalOutline } from '@/ui/ornaments'
import type { Honour, PosterFacts } from './posterFacts'

type Pen = CanvasRenderingContext2D

/** Nine by sixteen, and the same picture on every phone. */
export const posterSize = { width: 340, height: 604 }
const { width, height } = posterSize
const centre = width / 2
const margin = 36

interface Hand {
  size: number
  colour?: string
  bold?: boolean
  /** What is wider is cut. */
  room?: number
}

/** Writes on a baseline, and answers how wide that has become. */
function write(
  pen: Pen,
  text: string,
  x: number,
  y: number,
  { size, colour = 'text-strong', bold, room = width - 2 * margin }: Hand,
) {
  pen.font = posterFont('serif', size, bold ? 700 : 400)
  pen.fillStyle = posterColour(colour)
  const [line] = wrapText(pen, text, room, 1)
  pen.fillText(line, x, y)
  return pen.measureText(line).width
}

function drawRule(pen: Pen, from: [number, number], to: [number, number], colour = 'gold-line') {
  pen.strokeStyle = posterColour(colour)
  pen.lineWidth = 1
  pen.beginPath()
  pen.moveTo(...from)
  pen.lineTo(...to)
  pen.stroke()
}

/** In the eight lobes of a mirror, before the hills. */
function drawMedal(pen: Pen, y: number, word: string) {
  drawRidges(pen, width, y - 18)
  pen.save()
  pen.translate(centre, y)
  pen.strokeStyle = posterColour('gold')
  pen.fillStyle = posterColour('gold-line')
  const outline = new Path2D(medalOutline)
  pen.fill(outline)
  pen.stroke(outline)
  pen.fillStyle = posterColour('gold-tint')
  pen.beginPath()
  pen.arc(0, 0, 35, 0, 2 * Math.PI)
  pen.fill()
  pen.stroke()
  pen.restore()
  const size = word.length > 2 ? 19 : 25
  write(pen, word, centre, y + size * 0.36, { size, colour: 'gold-text', bold: true })
}

function drawHonour(pen: Pen, { heading, medal, name, rank, figures }: Honour, title: string) {
  write(pen, title, centre, 94, { size: 13, colour: 'gold-text' })
  write(pen, heading, centre, 124, { size: 21, bold: true })
  drawMedal(pen, 204, medal)
  const half = write(pen, name, centre, 306, { size: 30, bold: true }) / 2 + 16
  drawRule(pen, [centre - half, 320], [centre + half, 320], 'gold')
  write(pen, `全国第 ${rank} 名`, centre, 354, { size: 21, colour: 'brand', bold: true })

  const entries = Object.entries(figures)
  const column = (width - 2 * margin) / entries.length
  for (const [index, [label, value]] of entries.entries()) {
    const x = margin + column * (index + 0.5)
    write(pen, String(value), x, 404, { size: 21, bold: true, room: column - 8 })
    write(pen, label, x, 424, { size: 11, colour: 'text-secondary' })
    if (index) drawRule(pen, [x - column / 2, 388], [x - column / 2, 424])
  }
}

function drawInvitation(pen: Pen, title: string) {
  pen.font = posterFont('serif', 24, 700)
  const lines = wrapText(pen, title, width - 2 * margin, 2)
  for (const [index, line] of lines.entries())
    write(pen, line, centre, (lines.length > 1 ? 100 : 116) + index * 34, { size: 24, bold: true })
  drawMedal(pen, 212, '赛')
  write(pen, '以学会友', centre, 314, { size: 26, bold: true })
  write(pen, '同台论道', centre, 350, { size: 26, bold: true })
  const rest = [
    '八字 · 风水 · 紫微 · 六爻 · 奇门',
    '知识竞技，查看赛事成绩与排名',
    '诚邀你一同参赛，切磋学识',
  ]
  for (const [index, line] of rest.entries())
    write(pen, line, centre, 384 + index * 21, { size: 12, colour: 'text-secondary' })
}

export function drawCompetitionPoster(pen: Pen, { title, link, honour }: PosterFacts): void {
  drawFretFrame(pen, width, height)
  pen.textAlign = 'center'
  write(pen, BrandConfig.name, centre, 58, { size: 14, colour: 'gold-text', bold: true })
  if (honour) drawHonour(pen, honour, title)
  else drawInvitation(pen, title)

  const [top, side] = [height - 132, 84]
  drawRule(pen, [margin, top - 20], [width - margin, top - 20])
  drawSeal(pen, BrandConfig.nameShort, margin, top + 4, 40)
  const hasCode = drawLinkCode(pen, link, width - margin - side - 5, top, side)
  pen.textAlign = 'left'
  const call = honour ? '扫码同台竞技' : '扫码报名参赛'
  write(pen, hasCode ? call : `${BrandConfig.name} · 以文会友`, margin, top + 66, { size: 14, bold: true })
  const promise = honour ? '证学识 · 赢荣誉 · 入人才榜' : '与全国易学爱好者同场比拼'
  write(pen, promise, margin, top + 84, { size: 11, colour: 'text-secondary' })
}
