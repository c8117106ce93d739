import { drawLinkCode, posterFont, writeText } from '@/content/sharing/posterPen'
import { BrandConfig } from '@/core/config/brandConfig'
import type { PosterContent } from './posterKinds'
import { type Pen, posterSize, writeLine } from './posterSheet'

const pine = '#203B32'
const moss = '#5F756B'

function drawHead(pen: Pen) {
  pen.fillStyle = pine
  pen.font = posterFont('serif', 12, 700)
  writeLine(pen, BrandConfig.name, 28, 33, 190)
  pen.font = posterFont('sans', 10)
  pen.textAlign = 'right'
  pen.fillText('同好圈', 272, 37)
  pen.textAlign = 'left'
  pen.fillStyle = '#B9C9BF'
  pen.fillRect(28, 56, 244, 1)
}

function drawFoot(pen: Pen, { qrLabel, author, link }: PosterContent) {
  pen.fillStyle = pine
  pen.fillRect(0, 308, posterSize.width, 112)
  pen.fillStyle = '#F4F6F2'
  pen.font = posterFont('serif', 16, 700)
  writeLine(pen, qrLabel, 28, 337, 138)
  pen.font = posterFont('sans', 11)
  writeLine(pen, author || BrandConfig.name, 28, 363, 138)
  pen.fillStyle = '#B6C9BC'
  pen.font = posterFont('sans', 10)
  pen.fillText('打开圈子，看看同好在读什么', 28, 398)
  drawLinkCode(pen, link, 184, 320, 88)
}

/** Circles have colours of their own, and no themes. */
export function drawCirclePoster(pen: Pen, content: PosterContent, isInvitation: boolean): void {
  pen.fillStyle = '#EAF0EC'
  pen.fillRect(0, 0, posterSize.width, posterSize.height)
  drawHead(pen)
  pen.fillStyle = moss
  pen.font = posterFont('sans', 11)
  pen.fillText(isInvitation ? '一份入圈邀请' : '与同好相遇', 28, 92)
  pen.fillStyle = pine
  pen.font = posterFont('serif', 29, 700)
  writeText(pen, content.title, { x: 28, y: 107, width: 244, lineHeight: 36, lines: 2 })
  pen.font = posterFont('sans', 12)
  writeLine(pen, content.subtitle, 28, 212, 244)
  pen.fillStyle = '#A54842'
  pen.fillRect(28, 186, 28, 2)
  pen.fillStyle = moss
  pen.font = posterFont('sans', 12)
  writeText(pen, content.desc, { x: 28, y: 231, width: 244, lineHeight: 19, lines: 3 })
  drawFoot(pen, content)
}
