import { posterFont, writeText } from '@/content/sharing/posterPen'
import { buildReferralLink } from '@/content/sharing/share'
import { BrandConfig } from '@/core/config/brandConfig'
import {
  composeTeacherTitle,
  type StatChip,
  type TeacherProfile,
  teacherStatChips,
} from '@/courses/catalogue/teacherProfile'
import { drawQrCode } from '@/ui/drawQrCode'

export interface NameCard {
  /** Whose page its code leads to. */
  userId: string
  name: string
  title: string
  intro: string
  stats: StatChip[]
}

type Pen = CanvasRenderingContext2D

/** The same on every phone, so that the code never reaches the figures; a narrow screen shows it smaller. */
export const nameCardSize = { width: 300, height: 450 }
const { width, height } = nameCardSize
const middle = width / 2
const edge = 24
const colours = { paper: '#faf3e6', ink: '#2d2a26', soft: '#6b5b45', gold: '#b5843f', line: '#e6d9c2' }

export const toNameCard = (profile: TeacherProfile): NameCard => ({
  userId: profile.userId,
  name: profile.nickname,
  title: composeTeacherTitle(profile),
  intro: profile.intro,
  stats: teacherStatChips(profile.stats),
})

export const linkToTeacher = (userId: string) =>
  buildReferralLink('pkg-creator/teacher-profile/index', { userId })

function write(pen: Pen, text: string, x: number, y: number, font: string, colour: string) {
  pen.font = font
  pen.fillStyle = colour
  pen.fillText(text, x, y, width - 2 * edge)
}

function drawHead(pen: Pen, { name, title }: NameCard) {
  pen.fillStyle = colours.ink
  pen.fillRect(0, 0, width, 90)
  write(pen, `${BrandConfig.name} · 从业者名片`, middle, 36, posterFont('serif', 13), colours.line)

  pen.beginPath()
  pen.arc(middle, 90, 36, 0, 2 * Math.PI)
  pen.fillStyle = colours.paper
  pen.fill()
  pen.strokeStyle = colours.gold
  pen.stroke()
  write(pen, [...name][0] ?? '师', middle, 101, posterFont('serif', 30, 700), colours.gold)
  write(pen, name || '从业者', middle, 164, posterFont('serif', 24, 700), colours.ink)

  if (!title) return
  write(pen, title, middle, 201, posterFont('sans', 13), colours.gold)
  const pill = Math.min(pen.measureText(title).width + 32, width - edge)
  pen.beginPath()
  pen.roundRect(middle - pill / 2, 182, pill, 28, 14)
  pen.stroke()
}

function drawFigures(pen: Pen, stats: StatChip[]) {
  const column = (width - 2 * edge) / stats.length
  for (const [place, { num, label }] of stats.entries()) {
    const left = edge + place * column
    write(pen, num, left + column / 2, 252, posterFont('serif', 21, 700), colours.ink)
    write(pen, label, left + column / 2, 272, posterFont('sans', 11), colours.soft)
    pen.fillStyle = colours.line
    if (place) pen.fillRect(left, 234, 1, 38)
  }
  pen.fillRect(edge, 296, width - 2 * edge, 1)
}

export async function drawNameCard(pen: Pen, card: NameCard): Promise<void> {
  const link = await linkToTeacher(card.userId).catch(() => '')
  pen.fillStyle = colours.paper
  pen.fillRect(0, 0, width, height)
  pen.textAlign = 'center'
  drawHead(pen, card)
  drawFigures(pen, card.stats.slice(0, 3))

  const caption = { caption: '扫码找 TA 学习/咨询', captionColor: colours.soft, captionSize: 10 }
  const hasCode = drawQrCode(pen, link, width - 112, height - 130, 84, caption)
  pen.textAlign = 'left'
  pen.font = posterFont('serif', 13)
  pen.fillStyle = colours.soft
  writeText(pen, card.intro, {
    x: edge,
    y: 314,
    width: width - (hasCode ? 154 : 2 * edge),
    lineHeight: 22,
    lines: 4,
  })
  write(pen, '传道授业 · 咨询学习', edge, height - 26, posterFont('sans', 11), colours.gold)
}
