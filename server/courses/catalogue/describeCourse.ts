import { describePerson } from '@server/base/accounts'
import { countStudents } from './access'
import type { Course } from './courses'
import { listReviews } from './reviews'

export const describeLessons = ({ lessons }: Course) =>
  lessons.map((lesson, place) => ({ ...lesson, sortOrder: place + 1 }))

/** A course as every list and its detail send it. */
export function describeCourse(course: Course) {
  const { teacherId, lessons, reason, description, ...fields } = course
  return {
    ...fields,
    studentCount: countStudents(course),
    user: describePerson(teacherId),
    _count: { chapters: lessons.length, reviews: listReviews(course.id).length },
  }
}
