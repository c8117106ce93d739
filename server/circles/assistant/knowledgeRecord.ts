import { daysAgo } from '@server/base/records'

/**
 *     WAITING → CONFIRMED → REMOVED      only what is confirmed is answered from
 *     WAITING → IGNORED
 *
 * What has been ignored or removed stays, so that its question is not offered again.
 */
export interface Knowledge {
  id: string
  circleId: string
  authorId: string
  status: 'WAITING' | 'CONFIRMED' | 'IGNORED' | 'REMOVED'
  sourceType: 'manual' | 'expert_qa'
  /** Of several lines, the first is its heading. */
  content: string
  /** The paid question that it was made of. */
  questionId?: string
  createdAt: string
  addedAt?: string
}

export const makeEntry = (
  circleId: string,
  authorId: string,
  content: string,
  time = daysAgo(0),
): Knowledge => ({
  id: crypto.randomUUID(),
  circleId,
  authorId,
  status: 'CONFIRMED',
  sourceType: 'manual',
  content,
  createdAt: time,
  addedAt: time,
})

export function splitHeading({ content }: Knowledge): { heading?: string; text: string } {
  const [first, ...rest] = content.split('\n').filter((line) => line.trim())
  return rest.length ? { heading: first.trim(), text: rest.join('') } : { text: first }
}

/** An entry counts for more when it explains at some length, and names the books that it rests on. */
export function scoreQuality({ content }: Knowledge): number {
  const books = new Set(content.match(/《[^》]+》/g)).size
  return 60 + Math.min(24, Math.floor(content.length / 6)) + Math.min(2, books) * 7
}
