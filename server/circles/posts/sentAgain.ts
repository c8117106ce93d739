import { daysAgo } from '@server/base/records'

interface Written {
  circleId: string
  authorId: string
  createdAt: string
}

const tenMinutes = 10 / 1440

/** Who has not got the answer sends the same again: this finds what they have already made, by the fields named. */
export function findSentAgain<T extends Written>(records: T[], sent: T, fields: (keyof T)[]): T | undefined {
  const since = daysAgo(tenMinutes)
  const compared: (keyof T)[] = ['circleId', 'authorId', ...fields]
  return records.find(
    (one) =>
      one.createdAt > since &&
      compared.every((field) => JSON.stringify(one[field]) === JSON.stringify(sent[field])),
  )
}
