import { keep } from '@server/base/records'
import type { StoredMessage } from './messageRecord'

/** Something that the chat service tells those who are connected. Each also changes their conversations. */
interface News {
  audience: string[]
  received?: StoredMessage
  readByPeer?: StoredMessage[]
}

const news = keep((): News[] => [])

export function announce(audience: string[], what: Omit<News, 'audience'> = {}): void {
  news.records.push({ audience, ...what })
}

/** Where somebody who connects now begins to listen. */
export const getCursor = () => news.records.length

export const listNews = (userId: string, after: number) =>
  news.records.slice(after).filter(({ audience }) => audience.includes(userId))
