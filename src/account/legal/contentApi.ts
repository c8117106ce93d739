import { path } from '@/core/server/path'
import { getRecord } from '@/core/server/requestClient'

/** One poem, classic text or article that stands by itself. */
export interface ContentItem {
  type?: string
  title?: string
  author?: string
  dynasty?: string
  excerpt?: string
  cover?: string
  /** HTML or plain text. */
  body?: string
}

export const contentTypeLabels: Partial<Record<string, string>> = {
  POEM: '诗词',
  CLASSIC: '古籍',
  ARTICLE: '文章',
}

export const fetchContent = (id: string) => getRecord<ContentItem>(path`/contents/${id}`)
