import { drawLinkCode, posterFont, writeText } from '@/content/sharing/posterPen'
import { BrandConfig } from '@/core/config/brandConfig'
import type { PosterContent } from './posterKinds'
import { type Pen, posterSize, writeLine } from './posterSheet'
import type { PosterTheme } from './posterThemes'

function drawGround(pen: Pen, { bg, accent }: PosterTheme) {
  pen.fillStyle = bg
  pen.fillRect(0, 0, posterSize.width, posterSize.height)
  pen.strokeStyle = accent
  pen.lineWidth = 1.2
  pen.strokeRect(12, 12, 276, 396)
  pen.lineWidth = 0.5
  pen.strokeRect(16, 16, 268, 388)
}

function drawHills(pen: Pen, { accent }: PosterTheme) {
  pen.save()
  pen.strokeStyle = accent
  pen.lineWidth = 0.7
  for (let ridge = 0; ridge < 7; ridge++) {
    pen.globalAlpha = 0.5 - ridge * 0.055
    pen.beginPath()
    pen.moveTo(16, 204 + ridge * 5)
    pen.bezierCurveTo(70, 166 + ridge * 7, 96, 188 + ridge * 5, 140, 198 + ridge * 4)
    pen.bezierCurveTo(186, 210 + ridge * 3, 214, 182 + ridge * 6, 284, 196 + ridge * 6)
    pen.stroke()
  }
  pen.restore()
}

function drawMoon(pen: Pen, { gold }: PosterTheme, x: number, y: number, radius: number) {
  pen.strokeStyle = gold
  pen.lineWidth = 0.7
  pen.beginPath()
  pen.arc(x, y, radius, 0, 2 * Math.PI)
  pen.stroke()
}

function writeTag(pen: Pen, tag: string, { accent, bg, headerStyle }: PosterTheme) {
  pen.font = posterFont('sans', 11, 500)
  pen.fillStyle = accent
  pen.fillRect(32, 32, pen.measureText(tag).width + 14, 20)
  pen.fillStyle = headerStyle === 'dark' ? bg : '#ffffff'
  pen.fillText(tag, 39, 46)
}

/** Only Chinese characters can stand, and only as many as there is room for above the hills. */
export const standsUpright = ({ title, subtitle }: Pick<PosterContent, 'title' | 'subtitle'>) =>
  /^\p{sc=Han}{1,4}$/u.test(title) && /^[\p{sc=Han}·]{0,9}$/u.test(subtitle.replaceAll(' ', ''))

function writeUprightTitle(pen: Pen, { title, subtitle }: PosterContent, theme: PosterTheme) {
  const characters = [...title]
  const size = Math.min(52, 136 / characters.length)
  drawMoon(pen, theme, 86, 120, 25)
  pen.save()
  pen.textAlign = 'center'
  pen.textBaseline = 'middle'
  pen.fillStyle = theme.gold
  pen.font = posterFont('serif', size, 700)
  for (const [row, character] of characters.entries())
    pen.fillText(character, 262 - size / 2, 34 + (row + 0.5) * size * 1.1)
  pen.fillStyle = theme.ink
  pen.font = posterFont('serif', 13)
  for (const [row, character] of [...subtitle.replaceAll(' ', '')].entries())
    pen.fillText(character, 246 - size, 46 + row * 16.5)
  pen.restore()
}

function writeRunningTitle(pen: Pen, { title, subtitle }: PosterContent, theme: PosterTheme) {
  drawMoon(pen, theme, 254, 44, 13)
  pen.fillStyle = theme.gold
  pen.font = posterFont('serif', title.length > 18 ? 19 : 23, 700)
  const end = writeText(pen, title, { x: 32, y: 72, width: 236, lineHeight: 34, lines: 2 })
  pen.fillStyle = theme.ink
  pen.font = posterFont('sans', 13)
  writeLine(pen, subtitle, 32, end + 17, 236)
}

function drawPosterSeal(pen: Pen, x: number, y: number, size: number) {
  const characters = [...(BrandConfig.nameShort || BrandConfig.name)].slice(0, 2)
  if (!characters.length) return
  pen.save()
  pen.fillStyle = '#c41e3a'
  pen.beginPath()
  pen.roundRect(x, y, size, size, size * 0.1)
  pen.fill()
  pen.strokeStyle = 'rgba(255,255,255,0.55)'
  pen.lineWidth = 1
  pen.strokeRect(x + size * 0.07, y + size * 0.07, size * 0.86, size * 0.86)
  pen.fillStyle = '#ffffff'
  pen.font = posterFont('serif', size * (characters.length > 1 ? 0.36 : 0.52), 700)
  pen.textAlign = 'center'
  pen.textBaseline = 'middle'
  for (const [row, character] of characters.entries())
    pen.fillText(character, x + size / 2, y + size * (0.51 + (row - (characters.length - 1) / 2) * 0.4))
  pen.restore()
}

function drawFoot(pen: Pen, { author, qrLabel, link }: PosterContent, { accent, ink, sub }: PosterTheme) {
  pen.fillStyle = accent
  pen.globalAlpha = 0.4
  pen.fillRect(32, 310, 236, 0.5)
  pen.globalAlpha = 1
  drawPosterSeal(pen, 32, 326, 40)
  pen.fillStyle = ink
  pen.font = posterFont('sans', 12, 500)
  writeLine(pen, author, 82, 337, 100)
  pen.fillStyle = sub
  pen.font = posterFont('sans', 10)
  writeLine(pen, `来自 ${BrandConfig.name}`, 82, author ? 356 : 346, 100)
  writeLine(pen, qrLabel, 32, 385, 150)
  drawLinkCode(pen, link, 195, 323, 68)
}

/** A short title stands upright, as on the slip of a book; a long one runs in two lines. */
export function drawThemedPoster(pen: Pen, content: PosterContent, theme: PosterTheme): void {
  drawGround(pen, theme)
  drawHills(pen, theme)
  writeTag(pen, content.tag, theme)
  if (standsUpright(content)) writeUprightTitle(pen, content, theme)
  else writeRunningTitle(pen, content, theme)
  pen.fillStyle = theme.ink
  pen.font = posterFont('serif', 12)
  writeText(pen, content.desc, { x: 32, y: 241, width: 236, lineHeight: 20, lines: 3 })
  drawFoot(pen, content, theme)
}
