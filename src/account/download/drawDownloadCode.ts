import { prepareCanvas } from '@/platform/canvas'
import { drawQrCode } from '@/ui/drawQrCode'

const side = 300
/** A scanner needs the white edge, also in the saved picture. */
const edge = 20

/** The address of a picture that can be previewed and saved; undefined when the device cannot draw it. */
export function drawDownloadCode(link: string): string | undefined {
  try {
    const canvas = document.createElement('canvas')
    const pen = prepareCanvas(canvas, side, side, 2)
    const look = { padding: edge, radius: 0, foreground: '#163148' }
    return drawQrCode(pen, link, edge, edge, side - 2 * edge, look)
      ? canvas.toDataURL('image/png')
      : undefined
  } catch {
    return undefined
  }
}
