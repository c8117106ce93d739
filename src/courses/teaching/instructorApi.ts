import { path } from '@/core/server/path'
import { getJson, getRecord } from '@/core/server/requestClient'
import type { Sent } from '@/core/server/sent'
import { toCourseName } from '@/courses/catalogue/course'
import { type ServerCourse, type ServerPerson, toPerson } from '@/courses/catalogue/serverCourse'

/** A teacher as seen from one of their lessons. */
export interface InstructorProfile {
  id: string
  name: string
  avatar: string
  introduction: string
  followerCount: number
  courseCount: number
  /** A count of 0 is empty. */
  featuredCourses: { id: string; title: string; cover: string; studentCount: string }[]
  coursesUnavailable: boolean
}

type Counters = Sent<{ followers: number; courses: number }> | null
type Taught = Sent<{ total: number; courses: ServerCourse[] }> | null

export const instructorApi = {
  async getDetail(userId: string): Promise<InstructorProfile> {
    const [user, counters, taught] = await Promise.all([
      getRecord<ServerPerson & { bio?: string }>(path`/users/${userId}`),
      getJson<Counters>(path`/users/${userId}/stats`).catch(() => undefined),
      getJson<Taught>(path`/courses?instructorId=${userId}&pageSize=6`).catch(() => undefined),
    ])
    return {
      ...toPerson(user, '讲师'),
      introduction: user?.bio?.trim() ?? '',
      followerCount: counters?.followers ?? 0,
      courseCount: taught?.total ?? counters?.courses ?? 0,
      featuredCourses: (taught?.courses ?? []).map((course) => ({
        ...toCourseName(course),
        studentCount: String(course.studentCount || ''),
      })),
      coursesUnavailable: taught === undefined,
    }
  },
}
