import type { PromotionMaterial } from '@/business/promo/promotionApi'
import { printPoster } from '@/content/sharing/usePosterSaving'
import { saveToAlbum } from '@/platform/album'
import { loadCanvasImage } from '@/platform/canvas'
import { downloadFile } from '@/platform/http'

async function toPng(drawing: Blob): Promise<Blob> {
  const address = URL.createObjectURL(drawing)
  const image = await loadCanvasImage(address).finally(() => URL.revokeObjectURL(address))
  const { width, height } = image
  return printPoster({ width, height, ratio: 1, draw: (pen) => pen.drawImage(image, 0, 0, width, height) })
}

/** Neither a phone's album nor a chat takes an SVG. */
async function downloadPicture(address: string): Promise<Blob> {
  const picture = await downloadFile(address)
  return picture.type.startsWith('image/svg') ? toPng(picture) : picture
}

/** Puts a material's picture into the album. Rejects with the words to show. */
export async function keepPicture({ imageUrl, title }: PromotionMaterial): Promise<void> {
  const picture = await downloadPicture(imageUrl).catch(() => {
    throw new Error('下载失败')
  })
  const ending = /^image\/([a-z]+)/.exec(picture.type)?.[1] ?? 'png'
  await saveToAlbum(picture, `${title || '推广图片'}.${ending}`).catch(({ message }: Error) => {
    throw new Error(/auth|deny/.test(message) ? '请授权保存到相册' : message || '保存失败')
  })
}
