import type { CreatedCourse } from '@/courses/catalogue/course'
import { courseApi } from '@/courses/catalogue/courseApi'
import { certificationStatusOf } from '@/courses/teaching/certification'
import { type NameCard, toNameCard } from '@/courses/teaching/nameCard'
import { teacherCertificationApi } from '@/courses/teaching/teacherCertificationApi'

export type Desk = Awaited<ReturnType<typeof fetchDesk>>

/** The desk can do without the public profile, but not without the courses. */
export async function fetchDesk() {
  const cert = (await teacherCertificationApi.getMyCertification()) ?? {}
  const status = certificationStatusOf(cert)
  if (status !== 'approved') return { status, cert, courses: [], profile: undefined }
  const [{ items }, profile] = await Promise.all([
    courseApi.getCreatedCourses(1, 50),
    cert.userId ? teacherCertificationApi.getPublicProfile(cert.userId).catch(() => undefined) : undefined,
  ])
  return { status, cert, courses: items, profile }
}

/** Being hidden from others counts for more than the review's verdict. */
export function courseStatusOf({ visibility, auditStatus }: CreatedCourse): string {
  if (visibility === 'SELF_ONLY') return visibility
  return ['DRAFT', 'APPROVED', 'REJECTED'].includes(auditStatus) ? auditStatus : 'PENDING'
}

export const sumStudents = (courses: CreatedCourse[]) =>
  courses.reduce((sum, { studentCount }) => sum + studentCount, 0).toLocaleString('en-US')

export function nameCardOf({ cert, courses, profile }: Desk): NameCard {
  if (profile) return { ...toNameCard(profile), intro: profile.intro || cert.intro || '' }
  return {
    userId: cert.userId ?? '',
    name: cert.realName || '认证讲师',
    title: cert.verifiedTitle || cert.title || '',
    intro: cert.intro ?? '',
    stats: [
      { num: String(courses.length), label: '门课程' },
      { num: sumStudents(courses), label: '位学员' },
    ],
  }
}
