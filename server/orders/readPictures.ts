import { Refusal } from '@server/base/answers'
import { readTexts } from '@server/base/readBody'
import { isWebAddress } from '@/orders/afterSales/reasonText'

/** The addresses of what a buyer has uploaded; `name` is what the refusal calls them. */
export function readPictures(value: unknown, name: string, most: number): string[] {
  const images = readTexts(value)
  if (images.length > most || !images.every((image) => isWebAddress(image) && URL.canParse(image)))
    throw new Refusal(`${name}有误，请重新上传`)
  return images
}
