import { readFile } from 'node:fs/promises'
import jsQR from 'jsqr'
import type { Page } from 'playwright-core'

/** The text of the code at the foot of a saved picture. */
export async function scan(page: Page, file: string) {
  const address = `data:image/png;base64,${await readFile(file, 'base64')}`
  const { dots, width, height } = await page.evaluate(async (address) => {
    const picture = await createImageBitmap(await (await fetch(address)).blob())
    const [width, height] = [picture.width, 600]
    const pen = new OffscreenCanvas(width, height).getContext('2d')!
    pen.drawImage(picture, 0, height - picture.height)
    const { data } = pen.getImageData(0, 0, width, height)
    return { dots: Array.from(data, (value) => String.fromCharCode(value)).join(''), width, height }
  }, address)
  return jsQR(new Uint8ClampedArray(Buffer.from(dots, 'latin1')), width, height)?.data
}

/** The phone's camera sees this picture from now on. */
export const holdBeforeCamera = (page: Page, picture: Buffer) =>
  page.evaluate(
    async (address) => {
      const seen = await createImageBitmap(await (await fetch(address)).blob())
      navigator.mediaDevices.getUserMedia = async () => {
        const canvas = Object.assign(document.createElement('canvas'), {
          width: seen.width,
          height: seen.height,
        })
        setInterval(() => canvas.getContext('2d')?.drawImage(seen, 0, 0), 100)
        return canvas.captureStream()
      }
    },
    `data:image/png;base64,${picture.toString('base64')}`,
  )
