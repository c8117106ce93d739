import { type Account, isMember, memberId, poetId, readerId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { findRights, hasRight, rights, sowRights } from '@server/base/rights'
import { type Course, findCourse } from './courses'

const firstStudents: [userId: string, courseIds: string[]][] = [
  [readerId, ['1002', '1003', '1011', '1015']],
  [memberId, ['1001', '1004', '1014']],
  [poetId, ['1001', '1016']],
]

sowRights(() =>
  firstStudents.flatMap(([userId, courseIds]) =>
    courseIds.map((targetId) => ({
      userId,
      kind: 'COURSE',
      targetId,
      refId: `course-${targetId}-${userId}`,
    })),
  ),
)

/** Has bought the course, or subscribed to a free one. */
export const isEnrolled = (userId: string, course: Course) => hasRight(userId, 'COURSE', course.id)

/** May open every lesson. A free course asks only that one is signed in. */
export const hasAccess = (user: Account | undefined, course: Course): boolean =>
  !!user &&
  (course.price === 0 ||
    course.teacherId === user.id ||
    (course.memberFree && isMember(user)) ||
    isEnrolled(user.id, course))

export function needAccess(user: Account, course: Course, message = '请先购买课程'): void {
  if (!hasAccess(user, course)) throw new Refusal(message, 403, 403)
}

/** The one that was joined last comes first. */
export const listEnrolledCourses = (userId: string): Course[] =>
  findRights(userId, 'COURSE')
    .flatMap(({ targetId }) => findCourse(targetId) ?? [])
    .reverse()

export const countStudents = (course: Course): number =>
  course.studentCount +
  rights.records.filter(({ kind, targetId }) => kind === 'COURSE' && targetId === course.id).length
