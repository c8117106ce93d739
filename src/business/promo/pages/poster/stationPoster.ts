import type { StationConfig } from '@/business/partners/station'
import { StationPromoLink } from '@/business/partners/stationPromoLink'
import { textOnTheme } from '@/business/partners/themeColor'
import { drawPicture, posterFont, wrapText } from '@/content/sharing/posterPen'
import type { Poster } from '@/content/sharing/usePosterSaving'
import { BrandConfig } from '@/core/config/brandConfig'
import { loadCanvasImage } from '@/platform/canvas'
import { drawQrCode } from '@/ui/drawQrCode'

export const stationPosterStyles = [
  { id: 'classic', name: '朱红', c1: '#A01828', c2: '#C41E3A', textColor: '#ffffff', accentColor: '#F5D08A' },
  { id: 'ink', name: '墨褐', c1: '#5B3A29', c2: '#8B5E3C', textColor: '#ffffff', accentColor: '#F5D08A' },
  { id: 'elegant', name: '素雅', c1: '#FAF8F5', c2: '#E8E4D9', textColor: '#2C2C2C', accentColor: '#C9A96E' },
  { id: 'gold', name: '流金', c1: '#B8860B', c2: '#C9A96E', textColor: '#ffffff', accentColor: '#FFF3D6' },
].map((style) => ({ ...style, bg: `linear-gradient(160deg, ${style.c1}, ${style.c2})` }))
export type StationPosterStyle = (typeof stationPosterStyles)[number]

export function toPosterData({
  code,
  themeColor,
  intro,
  lockedUsers,
  masterAvatar,
  ...station
}: StationConfig) {
  const [name, masterName] = [station.name || '我的分站', station.masterNickname]
  const [initial] = masterName || name
  const invitation = masterName ? `${masterName} · 诚邀您加入` : '诚邀您加入'
  return { name, code, themeColor, intro, lockedUsers, masterAvatar, initial, invitation }
}
export type StationPosterData = ReturnType<typeof toPosterData>

type Pen = CanvasRenderingContext2D

const [width, height] = [600, 1067]
const middle = width / 2
const white = '#ffffff'

function fillBox(pen: Pen, color: string, x: number, y: number, side: number, radius = side / 2) {
  pen.fillStyle = color
  pen.beginPath()
  pen.roundRect(x, y, side, side, radius)
  pen.fill()
}

/** One line; a text that is too long for the sheet is set smaller, and at last cut. */
function write(pen: Pen, text: string, color: string, size: number, baseline: number, x = middle) {
  const room = 520
  for (let tried = size; tried >= 20; tried--) {
    pen.font = size > 24 ? posterFont('serif', tried, 700) : posterFont('sans', tried)
    if (pen.measureText(text).width <= room) break
  }
  pen.fillStyle = color
  pen.fillText(wrapText(pen, text, room, 1)[0], x, baseline)
}

function drawGround(pen: Pen, { c1, c2 }: StationPosterStyle) {
  const gradient = pen.createLinearGradient(0, 0, width, height)
  gradient.addColorStop(0, c1)
  gradient.addColorStop(1, c2)
  pen.fillStyle = gradient
  pen.fillRect(0, 0, width, height)
  fillBox(pen, 'rgb(255 255 255 / 10%)', width - 130, -130, 260)
  fillBox(pen, 'rgb(255 255 255 / 7%)', -200, height - 200, 400)
}

async function drawStationPoster(
  pen: Pen,
  data: StationPosterData,
  style: StationPosterStyle,
  avatar?: HTMLImageElement,
) {
  const { name, code, themeColor, lockedUsers } = data
  const link = code && (await StationPromoLink.web(code))
  const { textColor, accentColor } = style
  drawGround(pen, style)
  write(pen, BrandConfig.name, textColor, 24, 99, 120)
  pen.textAlign = 'center'
  fillBox(pen, themeColor, 52, 64, 52, 12)
  write(pen, [...name][0], textOnTheme(themeColor), 24, 99, 78)

  fillBox(pen, themeColor, 210, 290, 180)
  if (avatar) drawPicture(pen, avatar, 210, 290, 180, 180, 90)
  else write(pen, data.initial, textOnTheme(themeColor), 64, 402)
  write(pen, name, textColor, 44, 536)
  write(pen, data.invitation, textColor, 24, 578)
  if (lockedUsers > 0) {
    write(pen, String(lockedUsers), accentColor, 44, 640)
    write(pen, '成员', textColor, 22, 672)
  }
  pen.font = posterFont('sans', 24)
  for (const [place, line] of wrapText(pen, data.intro, 440, 2).entries())
    write(pen, line, textColor, 24, (lockedUsers > 0 ? 736 : 664) + place * 34)

  fillBox(pen, white, 207, 799, 186, 18)
  if (!drawQrCode(pen, link, 225, 817, 150)) write(pen, '推广码缺失', '#9ca3af', 22, 900)
  write(pen, `扫码加入${name}`, textColor, 22, 1011)
}

export async function composeStationPoster(
  data: StationPosterData,
  style: StationPosterStyle,
): Promise<Poster> {
  const avatar = data.masterAvatar
    ? await loadCanvasImage(data.masterAvatar).catch(() => undefined)
    : undefined
  const draw = (pen: Pen) => drawStationPoster(pen, data, style, avatar)
  return { name: `${data.name}-邀请海报`, width, height, ratio: 2, draw }
}
