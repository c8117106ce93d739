import { posterFont, wrapText } from '@/content/sharing/posterPen'
import type { Poster } from '@/content/sharing/usePosterSaving'
import { BrandConfig } from '@/core/config/brandConfig'
import { quoteTitle } from '@/core/format'
import type { CourseCertificate } from '@/courses/catalogue/study'
import { formatCompletionDate } from '@/courses/learning/certificateTexts'
import { drawQrCode } from '@/ui/drawQrCode'

type Pen = CanvasRenderingContext2D

const gold = '#C9A96E'
const lineColor = '#e8d5b5'
const cardBottom = 326
const codePadding = 8
/** Any lower, and the code would be too small to scan. */
const leastHeight = 476

/** The number and the guide stand on the bottom edge; the code takes the room that is left above them. */
export function layOutPoster(windowWidth: number) {
  const exactWidth = Math.min(320, Math.max(260, (windowWidth || 375) - 80))
  const height = Math.max(leastHeight, Math.round(1.7 * exactWidth))
  const numberBaseline = height - 18
  const guideBaseline = numberBaseline - 15
  const [top, bottom] = [cardBottom + 6 + codePadding, guideBaseline - 14 - codePadding]
  const codeSide = Math.min(120, bottom - top)
  const codeTop = Math.round((top + bottom - codeSide) / 2)
  return { width: Math.round(exactWidth), height, codeTop, codeSide, guideBaseline, numberBaseline }
}
type Layout = ReturnType<typeof layOutPoster>

function setType(pen: Pen, size: number, color: string, isTitle = false) {
  pen.font = isTitle ? posterFont('serif', size, 700) : posterFont('sans', size)
  pen.fillStyle = color
}

function drawHead(pen: Pen, { width, height }: Layout) {
  pen.fillStyle = '#fdf8f3'
  pen.fillRect(0, 0, width, height)
  pen.strokeStyle = lineColor
  pen.lineWidth = 2
  pen.strokeRect(10, 10, width - 20, height - 20)
  pen.fillStyle = gold
  pen.fillRect(10, 10, width - 20, 118)
  pen.textAlign = 'center'
  setType(pen, 12, 'rgba(255,255,255,0.9)')
  pen.fillText(`${BrandConfig.name}传统文化平台`, width / 2, 42)
  setType(pen, 30, '#ffffff', true)
  pen.fillText('结 业 证 书', width / 2, 82)
  setType(pen, 11, 'rgba(255,255,255,0.85)')
  pen.fillText('CERTIFICATE OF COMPLETION', width / 2, 104)
}

function drawCard(pen: Pen, { width }: Layout, certificate: CourseCertificate) {
  const { studentName, courseName, totalHours, instructor, completedAt } = certificate
  const [middle, room] = [width / 2, width - 76]
  pen.fillStyle = '#ffffff'
  pen.beginPath()
  pen.roundRect(26, 150, width - 52, cardBottom - 150, 12)
  pen.fill()
  setType(pen, 24, '#2c2c2c', true)
  pen.fillText(studentName || '学员', middle, 194, room)
  setType(pen, 13, '#666666')
  pen.fillText('已完成', middle, 220)
  setType(pen, 17, gold, true)
  for (const [index, line] of wrapText(pen, quoteTitle(courseName), room, 2).entries())
    pen.fillText(line, middle, 246 + index * 22)
  setType(pen, 12, '#666666')
  pen.fillText(`全部课程学习，共计 ${totalHours} 学时`, middle, 288)
  pen.fillStyle = lineColor
  pen.fillRect(46, 299.5, width - 92, 1)

  // On a narrow poster the two share their line by shrinking alike.
  const [teacher, date] = [`授课讲师：${instructor || '—'}`, `颁发日期：${formatCompletionDate(completedAt)}`]
  setType(pen, 11, '#8a6d4a')
  setType(pen, 11 * Math.min(1, (width - 92) / pen.measureText(teacher + date).width), '#8a6d4a')
  pen.textAlign = 'left'
  pen.fillText(teacher, 42, 318)
  pen.textAlign = 'right'
  pen.fillText(date, width - 42, 318)
}

function drawFoot(pen: Pen, layout: Layout, link: string, number: string) {
  const { width, codeTop, codeSide, guideBaseline, numberBaseline } = layout
  const codeLeft = Math.round((width - codeSide) / 2)
  const look = { padding: codePadding, radius: 5, foreground: '#2c2c2c' }
  const hasCode = drawQrCode(pen, link, codeLeft, codeTop, codeSide, look)
  pen.textAlign = 'center'
  if (!hasCode) {
    pen.fillStyle = gold
    pen.fillRect(codeLeft, codeTop, codeSide, codeSide)
    setType(pen, 16, '#ffffff', true)
    pen.fillText(BrandConfig.nameShort, width / 2, codeTop + codeSide / 2 + 6)
  }
  setType(pen, 10, '#9a8b73')
  pen.fillText(hasCode ? BrandConfig.qrGuide : BrandConfig.slogan, width / 2, guideBaseline)
  setType(pen, 9, '#b0a48c')
  pen.fillText(`证书编号：${number}`, width / 2, numberBaseline, width - 32)
}

export function toCertificatePoster(
  certificate: CourseCertificate,
  link: string,
  windowWidth: number,
): Poster {
  const layout = layOutPoster(windowWidth)
  return {
    name: `结课证书-${certificate.courseName}`,
    width: layout.width,
    height: layout.height,
    draw(pen) {
      drawHead(pen, layout)
      drawCard(pen, layout, certificate)
      drawFoot(pen, layout, link, certificate.certificateNo)
    },
  }
}
