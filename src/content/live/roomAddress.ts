import { path } from '@/core/server/path'

/** By the server's words for a room's status, and by those of the cards. */
const pages: Partial<Record<string, string>> = {
  WAITING: 'preview',
  UPCOMING: 'preview',
  ENDED: 'end',
  REPLAY: 'replay-detail',
}

/** Where a live room leads: before it, on air, or after it. Without a status it is the live, which leads on by itself. */
export const roomAddress = (id: string, status = '') =>
  path`/pkg-live/${pages[status.toUpperCase()] ?? 'watch'}/index?id=${id}`
