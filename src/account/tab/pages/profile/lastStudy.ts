import { activityApi } from '@/account/activity/activityApi'
import { listRecentCourses } from '@/account/study/study'
import { classicsApi } from '@/classics/classicsApi'
import { readerLink, shelfLink } from '@/classics/links'
import { path } from '@/core/server/path'

export interface LastStudy {
  title: string
  /** The lesson or chapter where the person stopped. */
  place?: string
  /** In percent. */
  progress: number
  link: string
  /** Where all that was begun stands. */
  allLink: string
  at: string
}

async function findLastCourse(): Promise<LastStudy | undefined> {
  const { courses } = await activityApi.getMyCourses()
  const [last] = listRecentCourses(courses.filter(({ status }) => status === 'learning'))
  return (
    last && {
      title: last.title,
      place: last.lastLesson,
      progress: last.progressPercent,
      link: path`/pkg-course/detail/index?id=${last.id}`,
      allLink: '/courses/my-learning',
      at: last.lastStudyAt,
    }
  )
}

async function findLastBook(): Promise<LastStudy | undefined> {
  const {
    books: [book],
    history: [last],
  } = await classicsApi.bookshelf()
  return (
    last && {
      title: last.title,
      place: last.chapter,
      progress: book.progress,
      link: readerLink(last.id),
      allLink: shelfLink,
      at: last.updatedAt,
    }
  )
}

/** The course or book that the person was in last; one that cannot be read does not hide the other. */
export async function findLastStudy(): Promise<LastStudy | undefined> {
  const found = await Promise.all([findLastCourse, findLastBook].map((find) => find().catch(() => undefined)))
  return found
    .filter((one) => one !== undefined)
    .sort((one, other) => Date.parse(other.at) - Date.parse(one.at))[0]
}
