import { readTime } from '@/core/format'

export type SortOrder = 'latest' | 'popular'

export const sortOrders: { key: SortOrder; label: string }[] = [
  { key: 'latest', label: '最新发布' },
  { key: 'popular', label: '最受欢迎' },
]

const instantOf = (time?: string) => readTime(time)?.ms ?? 0

/** Sorts what has been loaded; equals stay in the server's order. */
export const sortBy = <T extends { likeCount?: number; createdAt?: string }>(
  order: SortOrder,
  list: T[],
): T[] =>
  [...list].sort((one, other) =>
    order === 'popular'
      ? (other.likeCount ?? 0) - (one.likeCount ?? 0)
      : instantOf(other.createdAt) - instantOf(one.createdAt),
  )
