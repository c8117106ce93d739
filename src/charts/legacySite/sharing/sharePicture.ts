import { posterFont } from '@/content/sharing/posterPen'
import { drawCanvasWhenReady, exportCanvas } from '@/platform/canvas'
import { toFetchableUrl } from '@/platform/childWebView/siteMirror'
import { downloadFile } from '@/platform/http'
import { drawQrCode } from '@/ui/drawQrCode'
import { LegacyShareError, withinTime } from './shareCall'
import type { LegacySharePayload } from './sharePayload'

export const mostPixels = 40_000_000
const mostBytes = 8 * 1024 * 1024

/** One line on a poster, from the start of its baseline. */
export function writeLine(
  pen: CanvasRenderingContext2D,
  text: string,
  colour: string,
  size: number,
  x: number,
  y: number,
): void {
  pen.fillStyle = colour
  pen.font = size >= 25 ? posterFont('serif', size, 700) : posterFont('sans', size)
  pen.fillText(text, x, y)
}

async function drawLegacySharePoster({ title, url }: LegacySharePayload): Promise<Blob> {
  const [red, black, grey] = ['#b71d2b', '#202124', '#62666b']
  const characters = [...title]
  const size = { width: 600, height: 800, ratio: 2 }
  const canvas = await drawCanvasWhenReady(document.createElement('canvas'), size, (pen) => {
    pen.fillStyle = '#ffffff'
    pen.fillRect(0, 0, 600, 800)
    pen.fillStyle = red
    pen.fillRect(0, 0, 600, 10)
    writeLine(pen, '墨灯国学', red, 25, 48, 70)
    writeLine(pen, characters.slice(0, 14).join(''), black, 38, 48, 150)
    writeLine(pen, characters.slice(14, 28).join(''), black, 38, 48, 202)
    writeLine(pen, '扫码打开排盘页面', grey, 22, 48, 252)
    if (!drawQrCode(pen, url, 160, 320, 280, { padding: 32, radius: 0, foreground: '#161616' }))
      throw new Error('海报未能生成，请返回当前排盘页重试')
    writeLine(pen, '长按识别二维码', grey, 20, 48, 687)
    writeLine(pen, '由墨灯分享 · 页面由原排盘工具提供', grey, 17, 48, 750)
  })
  return exportCanvas(canvas)
}

async function downloadPicture(url: string): Promise<Blob> {
  const picture = await downloadFile(toFetchableUrl(url), AbortSignal.timeout(10_000))
  if (picture.size > mostBytes) throw new Error('too large')
  const bitmap = await createImageBitmap(picture)
  const pixels = bitmap.width * bitmap.height
  bitmap.close()
  if (pixels > mostPixels) throw new Error('too large')
  return picture
}

/** The old site's own picture, or else a poster with the code of the page. */
export function prepareSharePicture(payload: LegacySharePayload): Promise<Blob> {
  const picture = payload.imageUrl ? downloadPicture(payload.imageUrl) : drawLegacySharePoster(payload)
  return withinTime(picture, 12_000).catch(() => {
    throw new LegacyShareError('IMAGE_FAILED', '分享图片准备失败，请返回排盘页重新生成')
  })
}
