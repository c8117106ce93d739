import { formatDate, readTime, type Time } from '@/core/format'
import { readTarget, readTypeAmong, type Targeted } from './targets'
import { commonKinds, pickKinds } from './thingKinds'

const favoriteKinds = pickKinds(...commonKinds, 'comment', 'replay')

/** A live room is collected from its replay. */
const readFavoriteType = (type = '') => readTypeAmong(favoriteKinds)(type.replace(/^live$/i, 'replay'))

export type ServerFavorite = Targeted & { id?: string | number; createdAt?: string }

export interface ServerClassicFavorite {
  id: string | number
  title: string
  author: string
  dynasty: string
  addedAt: string
}

export interface FavoriteItem {
  id: string
  /** As the server names it: sent back to remove the favourite. */
  targetType: string
  targetId: string
  type: keyof typeof favoriteKinds | 'classic'
  title: string
  subtitle: string
  cover: string
  collectedAt: string
  /** The thing is gone. */
  isInvalid: boolean
}

export function normalizeFavorite(favorite: ServerFavorite): FavoriteItem {
  const { type, title } = readTarget(favorite, readFavoriteType)
  return {
    id: String(favorite.id),
    targetType: favorite.targetType ?? '',
    targetId: String(favorite.targetId ?? ''),
    type,
    title,
    subtitle: favorite.target?.author?.nickname || favoriteKinds[type].label,
    cover: favorite.target?.cover ?? '',
    collectedAt: formatDate(favorite.createdAt),
    isInvalid: !favorite.target,
  }
}

export const normalizeClassicFavorite = (book: Partial<ServerClassicFavorite>): FavoriteItem => ({
  id: `classic_${book.id}`,
  targetType: 'CLASSIC',
  targetId: String(book.id),
  type: 'classic',
  title: book.title || '古籍',
  subtitle: [book.author, book.dynasty].filter(Boolean).join(' · ') || '古籍',
  cover: '',
  collectedAt: formatDate(book.addedAt),
  isInvalid: false,
})

/** What has no time comes last. */
export const sortNewestFirst = <Item>(items: Item[], timeOf: (item: Item) => Time): Item[] => {
  const msOf = (item: Item) => readTime(timeOf(item))?.ms ?? 0
  return [...items].sort((one, other) => msOf(other) - msOf(one))
}

export function joinFavorites(
  things: ServerFavorite[],
  books: Partial<ServerClassicFavorite>[],
): FavoriteItem[] {
  const dated = [
    ...things.map((one) => ({ time: one.createdAt, item: normalizeFavorite(one) })),
    ...books.map((one) => ({ time: one.addedAt, item: normalizeClassicFavorite(one) })),
  ]
  return sortNewestFirst(dated, ({ time }) => time).map(({ item }) => item)
}
