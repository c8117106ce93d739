import type { SharedReadingGroup } from '@/classics/together/group'
import { posterFont } from '@/content/sharing/posterPen'
import { buildH5Link } from '@/content/sharing/share'
import { BrandConfig } from '@/core/config/brandConfig'
import { drawQrCode } from '@/ui/drawQrCode'

export const cardSize = { width: 320, height: 520 }

const red = '#c41e3a'
const gold = '#e8d5b5'
const grey = '#666666'

/** A member's proof of a book read together; its code leads to that book. */
export async function drawCompletionCard(
  pen: CanvasRenderingContext2D,
  group: SharedReadingGroup,
  nickname: string,
): Promise<void> {
  const { width, height } = cardSize
  const link = await buildH5Link('pkg-classics/detail/index', { id: group.book.id }).catch(() => '')

  /** As wide as the card, less the margin on either side. */
  function box(margin: number, top: number, boxHeight: number, fill: string, outline = fill) {
    pen.fillStyle = fill
    pen.strokeStyle = outline
    pen.lineWidth = 2
    pen.fillRect(margin, top, width - 2 * margin, boxHeight)
    pen.strokeRect(margin, top, width - 2 * margin, boxHeight)
  }

  function write(text: string, baseline: number, size: number, color: string) {
    pen.font = size > 13 ? posterFont('serif', size, 700) : posterFont('sans', size)
    pen.fillStyle = color
    pen.textAlign = 'center'
    pen.fillText(text, width / 2, baseline, width - 72)
  }

  box(0, 0, height, '#fdf8f3')
  box(10, 10, height - 20, '#fdf8f3', gold)
  box(10, 10, 118, red)
  write(`${BrandConfig.name} · 古籍共读`, 42, 12, 'rgb(255 255 255 / 90%)')
  write('共 读 结 业 卡', 82, 28, '#ffffff')
  write('SHARED READING ACCOMPLISHED', 104, 11, 'rgb(255 255 255 / 85%)')

  box(26, 150, 186, '#ffffff', '#f0e6d6')
  write(nickname || '读者', 194, 22, '#2c2c2c')
  write('已完成共读', 222, 13, grey)
  write(`《${group.book.title}》`, 254, 18, red)
  write(`目标 ${group.targetChapters} 章 · ${group.memberCount} 人同修`, 288, 12, grey)
  pen.fillStyle = gold
  pen.fillRect(46, 302, width - 92, 1)
  write('以文会友 · 共学共进', 324, 11, '#8a6d4a')

  if (drawQrCode(pen, link, (width - 96) / 2, 358, 96))
    write('扫码开启你的古籍共读之旅', height - 40, 10, '#b0a48c')
  write(BrandConfig.name, height - 20, 13, red)
}
