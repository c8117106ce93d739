import { decodeHtmlEntities } from '@/ui/richText/articleText'

/** An amount as the server sends it. */
export type Amount = number | string | null | undefined

/** 0 for what is no number, so that no page ever shows one that is not. */
export const toAmount = (value: Amount): number => {
  const amount = Number(value ?? 0)
  return Number.isFinite(amount) ? amount : 0
}

/** Addresses of pictures and films arrive escaped at times. */
export const decodeMediaUrl = (url?: string | null): string => {
  const text = String(url ?? '')
  return /&#x2F;|&amp;/.test(text) ? decodeHtmlEntities(text) : text
}

/** What was chosen: "二两 / 描金". */
export function formatSpecText(specs: unknown): string {
  if (typeof specs === 'string') return specs
  return specs && typeof specs === 'object' ? Object.values(specs).join(' / ') : ''
}
