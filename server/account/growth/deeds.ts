import { participations } from '@server/account/ritual/participations'
import { listLedger } from '@server/base/ledger'
import { posts } from '@server/circles/posts/posts'
import { listShelf } from '@server/classics/shelf'
import { comments } from '@server/content/comments'
import { courses } from '@server/courses/catalogue/courses'
import { listCompletionTimes } from '@server/courses/learning/progress'

const timesOf = (records: { createdAt: string }[]) => records.map(({ createdAt }) => createdAt)

/** What earns credits, and when somebody has done it. It is read from the records that it leaves elsewhere. */
const deedKinds = {
  checkIn: {
    credits: 10,
    list: (id: string) => timesOf(listLedger(id, 'point').filter(({ scene }) => scene === 'checkin')),
  },
  lesson: {
    credits: 30,
    list: (id: string) => courses.records.flatMap((course) => listCompletionTimes(id, course)),
  },
  course: {
    credits: 200,
    list: (id: string) =>
      courses.records.flatMap((course) => listCompletionTimes(id, course)[course.lessons.length - 1] ?? []),
  },
  book: {
    credits: 150,
    list: (id: string) =>
      listShelf(id).flatMap(({ progress, updatedAt }) => (progress >= 100 ? updatedAt : [])),
  },
  post: {
    credits: 15,
    list: (id: string) => timesOf(posts.records.filter(({ authorId }) => authorId === id)),
  },
  comment: {
    credits: 5,
    list: (id: string) => timesOf(comments.records.filter(({ userId }) => userId === id)),
  },
  term: {
    credits: 20,
    list: (id: string) => timesOf(participations.records.filter(({ userId }) => userId === id)),
  },
}

export type DeedKind = keyof typeof deedKinds

/** When each was done, the earliest first. */
export const listDeeds = (userId: string, kind: DeedKind): string[] => deedKinds[kind].list(userId).sort()

/** What was earned from one moment on, and before another. */
export function sumCredits(userId: string, from = '', until?: string): number {
  const counts = (time: string) => time >= from && (!until || time < until)
  return Object.values(deedKinds).reduce(
    (sum, { credits, list }) => sum + credits * list(userId).filter(counts).length,
    0,
  )
}
