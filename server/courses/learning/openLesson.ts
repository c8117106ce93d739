import { createHash } from 'node:crypto'
import type { Account } from '@server/base/accounts'
import { needAccess } from '@server/courses/catalogue/access'
import { type Course, type Lesson, needLesson } from '@server/courses/catalogue/courses'

/** The lesson, for somebody who has its course or may try it. */
export function openLesson(user: Account, lessonId: string) {
  const { course, lesson } = needLesson(lessonId, user.id)
  if (!lesson.freeTrial) needAccess(user, course, '请购买课程后观看')
  return { course, lesson }
}

export const isTextCourse = ({ type }: Course) => type === 'TEXT' || type === 'EBOOK'

/** Changes when the lesson is replaced by another, in which an old position would mean nothing. */
export const resourceVersionOf = ({ id, title, duration }: Lesson) =>
  createHash('sha256').update(`${id}\n${title}\n${duration}`).digest('hex')
