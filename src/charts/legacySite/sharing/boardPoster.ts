import { drawCanvasWhenReady, exportCanvas, loadCanvasImage } from '@/platform/canvas'
import { drawQrCode } from '@/ui/drawQrCode'
import { mostPixels, writeLine } from './sharePicture'

const width = 600
const footerHeight = 230

/** Where a picture of this size lies on the poster, and how much of its top is covered. */
export function measureBoardPoster(picture: { width: number; height: number }, maskPercent: number) {
  const fullHeight = Math.max(1, Math.round((width * picture.height) / picture.width))
  const boardHeight = Math.min(3600, fullHeight)
  const height = boardHeight + footerHeight
  return {
    boardHeight,
    boardWidth: Math.min(width, Math.round((picture.width * boardHeight) / picture.height)),
    maskHeight: Math.round((boardHeight * maskPercent) / 100),
    height,
    ratio: Math.min(2, 4096 / height),
  }
}

/** The board on top, the code of the link below it. Rejects with the text to show. */
export async function drawBoardPoster(source: string, maskPercent: number, link: string): Promise<Blob> {
  const picture = await loadCanvasImage(source).catch(() => {
    throw new Error('图片生成失败，请重试')
  })
  const pixels = picture.width * picture.height
  if (!pixels || pixels > mostPixels) throw new Error('图片过大，请选择清晰且不超过4000万像素的盘面截图')
  const { boardHeight, boardWidth, maskHeight, height, ratio } = measureBoardPoster(picture, maskPercent)
  const [blue, grey] = ['#163148', '#617382']

  const canvas = await drawCanvasWhenReady(
    document.createElement('canvas'),
    { width, height, ratio },
    (pen) => {
      pen.fillStyle = '#ffffff'
      pen.fillRect(0, 0, width, height)
      pen.drawImage(picture, (width - boardWidth) / 2, 0, boardWidth, boardHeight)
      if (maskHeight) {
        pen.fillRect(0, 0, width, maskHeight)
        writeLine(pen, '顶部信息已隐藏', grey, 16, 24, Math.min(maskHeight - 5, 28))
      }
      pen.translate(0, boardHeight)
      pen.fillStyle = '#dce5ea'
      pen.fillRect(20, 10, 560, 1)
      if (!drawQrCode(pen, link, 25, 43, 150, { padding: 14, radius: 0, foreground: blue }))
        throw new Error('下载二维码生成失败，请重试')
      writeLine(pen, '墨灯国学', blue, 27, 198, 84)
      writeLine(pen, '扫码下载APP，或直接使用H5', blue, 20, 198, 122)
      writeLine(pen, '当前盘面图片 · 传统文化交流', grey, 15, 198, 159)
      writeLine(pen, '盘面来源为用户当前页面或所选截图', grey, 12, 198, 184)
    },
  )
  return exportCanvas(canvas)
}
