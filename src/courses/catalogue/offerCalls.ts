import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { getJson, getRecord } from '@/core/server/requestClient'
import { normalizeCourseCard, toCourseDetail } from './course'
import {
  type CourseHome,
  type FlashSaleCourse,
  type PurchaseCourseSummary,
  toCourseHome,
  toFlashSaleCourse,
} from './offers'
import { type ServerCourse, unwrapList } from './serverCourse'

/** Courses as they are put on sale. */
export const offerCalls = {
  getHome: async (): Promise<CourseHome> =>
    toCourseHome(unwrapList<ServerCourse>(await getJson('/courses?pageSize=50')).map(normalizeCourseCard)),

  getSaleSessions: async (): Promise<unknown[]> => listIn(await getJson('/courses/flash-sale'), 'sessions'),

  getSaleCourses: async (sessionId?: string): Promise<FlashSaleCourse[]> =>
    listIn<FlashSaleCourse>(await getJson('/courses/flash-sale'), 'courses')
      .map(toFlashSaleCourse)
      .filter((course) => !sessionId || course.sessionId === sessionId),

  async getPurchaseCourse(courseId: string): Promise<PurchaseCourseSummary> {
    const answer = await getRecord<ServerCourse>(path`/courses/${courseId}`)
    const { id, title, cover, instructor, chapters, price, originalPrice } = toCourseDetail(answer)
    return { id, title, cover, instructorName: instructor.name, chapters, price, originalPrice }
  },
}
