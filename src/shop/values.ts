import { decodeHtmlEntities } from '@/ui/richText/articleText'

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
