import type { ServerArticle } from '@/circles/posts/article'
import { readTime } from '@/core/format'

export const cardImagesOf = ({ images, cover }: ServerArticle): string[] =>
  [...new Set([...(images ?? []), cover].map((address) => address?.trim() ?? ''))].filter(Boolean).slice(0, 3)

/** The server may name a layout that we do not know: such a card has no picture. */
export function cardLayoutOf(article: ServerArticle): string {
  if (article.layout && article.layout !== 'AUTO') return article.layout
  return ['SINGLE', 'SINGLE', 'FEATURE', 'GALLERY'][cardImagesOf(article).length]
}

/** A list does not bring the text, so its length is guessed from the excerpt. */
const guessMinutes = (excerpt?: string | null) =>
  Math.min(12, Math.max(3, Math.ceil((excerpt?.length || 80) / 55) + 2))

const formatReads = (count: number) =>
  count < 10_000 ? String(count) : `${(count / 10_000).toFixed(count < 100_000 ? 1 : 0)}万`

function formatDay(createdAt?: string): string {
  const time = readTime(createdAt)
  if (!time) return ''
  const days = Math.floor((Date.now() - time.ms) / 86_400_000)
  if (days < 2) return days < 1 ? '今天' : '昨天'
  return days < 7 ? `${days}天前` : `${time.month}-${time.day}`
}

export const cardFactsOf = ({ user, circle, viewCount, excerpt, createdAt }: ServerArticle): string[] =>
  [
    user?.nickname || circle?.name || '国学平台',
    `${formatReads(viewCount ?? 0)} 阅读`,
    `${guessMinutes(excerpt)} 分钟读完`,
    formatDay(createdAt),
  ].filter(Boolean)
