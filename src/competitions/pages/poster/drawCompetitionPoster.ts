import { drawSeal, posterFont, wrapText } from '@/content/sharing/posterPen'
import { BrandConfig } from '@/core/config/brandConfig'
import { drawQrCode } from '@/ui/drawQrCode'
import type { Honour, PosterFacts } from './posterFacts'

type Pen = CanvasRenderingContext2D

const competitionPosterPalette = {
  red: '#c41e3a',
  gold: '#c9a96e',
  darkGold: '#a5883f',
  ink: '#2c2c2c',
  grey: '#999999',
}
const { red, gold, darkGold, ink, grey } = competitionPosterPalette

/** Nine by sixteen, and the same picture on every phone. */
export const posterSize = { width: 340, height: 604 }
const { width, height } = posterSize
const centre = width / 2
const headHeight = Math.round(0.155 * height)
const footHeight = Math.round(0.14 * height)
const footTop = height - footHeight
const middle = (headHeight + footTop) / 2

/** Writes on a baseline, and cuts what is wider than `room`. */
function write(pen: Pen, text: string, [x, y]: [number, number], size: number, colour: string, room = width) {
  pen.font = posterFont('serif', size)
  pen.fillStyle = colour
  pen.fillText(wrapText(pen, text, room, 1)[0], x, y)
}

function blend(pen: Pen, line: [number, number, number, number], from: string, to: string) {
  const gradient = pen.createLinearGradient(...line)
  gradient.addColorStop(0, from)
  gradient.addColorStop(1, to)
  return gradient
}

function drawRing(pen: Pen, y: number, radius: number, colour: string, lineWidth: number) {
  pen.beginPath()
  pen.arc(centre, y, radius, 0, 2 * Math.PI)
  pen.fill()
  Object.assign(pen, { strokeStyle: colour, lineWidth }).stroke()
}

function drawHead(pen: Pen, { title, honour }: PosterFacts) {
  pen.fillStyle = blend(pen, [0, 0, width, headHeight], red, '#8f1526')
  pen.fillRect(0, 0, width, headHeight)
  write(
    pen,
    `— ${title} —`,
    [centre, Math.round(0.36 * headHeight)],
    11,
    'rgb(255 255 255 / 90%)',
    width - 40,
  )
  pen.font = posterFont('serif', 19)
  for (const [index, line] of wrapText(pen, honour?.heading ?? title, width - 40, 2).entries())
    write(pen, line, [centre, Math.round(0.62 * headHeight) + index * 25], 19, '#fff')
}

function drawHonour(pen: Pen, { medal, name, rank, figures }: Honour) {
  const card = { left: 22, top: middle - 150, width: width - 44, height: 300 }
  const { top } = card
  pen.fillStyle = blend(pen, [0, top, 0, top + card.height], '#fbf3e2', '#fffdf6')
  pen.beginPath()
  pen.roundRect(card.left, top, card.width, card.height, 14)
  pen.fill()
  Object.assign(pen, { strokeStyle: gold, lineWidth: 1.5 }).stroke()

  pen.fillStyle = '#fff'
  drawRing(pen, top + 64, 34, gold, 2.5)
  drawRing(pen, top + 64, 29, gold, 1)
  write(pen, medal, [centre, top + 70], 17, darkGold)
  write(pen, name, [centre, top + 118], 15, ink, width - 76)
  write(pen, `全国第 ${rank} 名`, [centre, top + 144], 23, red)
  for (const [index, [label, value]] of Object.entries(figures).entries()) {
    const x = card.left + (card.width * (index + 0.5)) / 3
    write(pen, String(value), [x, top + 174], 19, darkGold)
    write(pen, label, [x, top + 192], 11, grey)
  }
  drawSeal(pen, BrandConfig.nameShort, centre - 23, top + 224, 46)
}

function drawInvitation(pen: Pen) {
  pen.fillStyle = blend(pen, [centre - 34, middle - 90, centre + 34, middle - 22], '#f6e0e2', '#fbeef0')
  drawRing(pen, middle - 56, 34, '#e6b3b8', 2)
  write(pen, '赛', [centre, middle - 46], 30, red)
  write(pen, '以学会友', [centre, middle + 6], 23, red)
  write(pen, '同台论道', [centre, middle + 36], 23, red)
  const lines = [
    '八字 · 风水 · 紫微 · 六爻 · 奇门',
    '知识竞技，查看赛事成绩与排名',
    '',
    '诚邀你一同参赛，切磋学识',
  ]
  for (const [index, line] of lines.entries())
    write(pen, line, [centre, middle + 68 + index * 22], 12, '#6e6e73')
}

function drawFoot(pen: Pen, { link, honour }: PosterFacts) {
  pen.setLineDash([5, 4])
  Object.assign(pen, { strokeStyle: '#e3d5b0', lineWidth: 1 }).stroke(
    new Path2D(`M18 ${footTop}H${width - 18}`),
  )
  pen.setLineDash([])

  // The link holds a person's id; any smaller, its code is not read from a picture that a chat has shrunk.
  const side = 64
  const level = footTop + footHeight / 2
  const hasCode = drawQrCode(pen, link, 20, level - side / 2, side, {
    padding: 4,
    radius: 6,
    foreground: ink,
  })
  if (!hasCode) write(pen, `${BrandConfig.name} · 以文会友`, [centre, height - 12], 11, darkGold)
  const x = hasCode ? 20 + side + 16 : 24
  pen.textAlign = 'left'
  write(pen, honour ? '扫码同台竞技' : '扫码报名参赛', [x, level - 4], 14, red)
  write(pen, honour ? '证学识 · 赢荣誉 · 入人才榜' : '与全国易学爱好者同场比拼', [x, level + 16], 11, grey)
}

export function drawCompetitionPoster(pen: Pen, facts: PosterFacts): void {
  pen.fillStyle = '#faf8f5'
  pen.fillRect(0, 0, width, height)
  pen.textAlign = 'center'
  drawHead(pen, facts)
  if (facts.honour) drawHonour(pen, facts.honour)
  else drawInvitation(pen)
  drawFoot(pen, facts)
}
