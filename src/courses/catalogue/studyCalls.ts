import { isClosed, isNotFound } from '@/core/server/apiAnswer'
import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { getJson, getJsonSilent, getRecord, postJson } from '@/core/server/requestClient'
import type { Sent } from '@/core/server/sent'
import { getCurrentUserId } from '@/core/session/session'
import {
  type HomeworkReceipt,
  type HomeworkRequirement,
  type HomeworkResult,
  type HomeworkSubmission,
  normalizeHomeworkSubmission,
  type ServerHomework,
  toHomeworkRequirement,
  toHomeworkResult,
} from './homework'
import {
  type CourseProgressSummary,
  listCompletedIds,
  type ProgressChapter,
  percentOf,
  sortLessons,
  toProgressChapter,
} from './lesson'
import { normalizeCourseQuestion, type ServerQuestion } from './question'
import { type ServerCourse, type ServerProgress, unwrapList } from './serverCourse'
import {
  type CourseCertificate,
  type CourseLearnData,
  type ServerStudyPlan,
  type StudyPlan,
  toCourseCertificate,
  toLearnData,
  toStudyPlan,
} from './study'

export const readCourse = (courseId: string) => getRecord<ServerCourse>(path`/courses/${courseId}`)

const readTitle = (courseId: string) =>
  readCourse(courseId).then(
    ({ title }) => title || '',
    () => '',
  )

export const readLessons = async (courseId: string) =>
  sortLessons(await getJson(path`/courses/${courseId}/chapters`))

export const readProgress = async (courseId: string, get = getJson) =>
  unwrapList<ServerProgress>(await get(path`/courses/${courseId}/progress`))

const readWorks = async (courseId: string) =>
  unwrapList<ServerHomework>(await getJson(path`/courses/${courseId}/works`))

/** One course that was withdrawn does not hide the homework of the others. */
async function readWorksLeft(courseId: string) {
  try {
    return await readWorks(courseId)
  } catch (failure) {
    if (isNotFound(failure) || isClosed(failure)) return []
    throw failure
  }
}

/** How far a learner has come, and what they hand in. */
export const studyCalls = {
  async getProgress(courseId: string, silent = false): Promise<CourseProgressSummary> {
    const [lessons, progress, title] = await Promise.all([
      readLessons(courseId),
      readProgress(courseId, silent ? getJsonSilent : getJson),
      readTitle(courseId),
    ])
    const completedLessons = progress.filter(({ completed }) => completed === true).length
    const progressPercent = percentOf(completedLessons, lessons.length)
    return { id: courseId, title, totalLessons: lessons.length, completedLessons, progressPercent }
  },

  /** Never rejects: undefined while the progress cannot be read. */
  async getCompletedLessonIds(courseId: string): Promise<Set<string> | undefined> {
    const answer = await getJsonSilent(path`/courses/${courseId}/progress`).catch(() => undefined)
    return Array.isArray(answer) ? new Set(listCompletedIds(answer)) : undefined
  },

  async getProgressChapters(courseId: string): Promise<ProgressChapter[]> {
    const [lessons, progress] = await Promise.all([
      readLessons(courseId),
      readProgress(courseId).catch(() => []),
    ])
    return lessons.map((lesson) => toProgressChapter(lesson, progress))
  },

  async getLearnData(courseId: string): Promise<CourseLearnData> {
    const [course, lessons, progress, asked] = await Promise.all([
      readCourse(courseId),
      readLessons(courseId),
      readProgress(courseId).catch(() => []),
      getJson(path`/courses/${courseId}/questions`).catch(() => []),
    ])
    const questions = listIn<ServerQuestion>(asked, 'questions').map(normalizeCourseQuestion)
    return toLearnData(course, lessons, progress, questions)
  },

  getCertificate: async (courseId: string): Promise<CourseCertificate> =>
    toCourseCertificate(await getRecord<Sent<CourseCertificate>>(path`/courses/${courseId}/certificate`)),

  getStudyPlan: async (): Promise<StudyPlan> =>
    toStudyPlan((await getJson<ServerStudyPlan | null>('/courses/study-plan')) ?? {}),

  async getWorkRequirement(lessonId: string): Promise<HomeworkRequirement> {
    type Content = Sent<{ title: string; courseId: string; course: ServerCourse }>
    const lesson = await getJson<Content | null>(path`/courses/chapters/${lessonId}/content`)
    const courseId = lesson?.courseId || lesson?.course?.id || ''
    const courseTitle = courseId && (await readTitle(courseId))
    return toHomeworkRequirement(lessonId, lesson?.title || '', courseId, courseTitle)
  },

  async submitWork(lessonId: string, body: { content: string; images: string[] }): Promise<HomeworkReceipt> {
    const receipt = await postJson<Sent<HomeworkReceipt> | null>(
      path`/courses/chapters/${lessonId}/works`,
      body,
    )
    if (!receipt?.id) throw new Error('提交结果缺少作业编号，请稍后重试')
    return { id: receipt.id, createdAt: receipt.createdAt || '' }
  },

  getWorkSubmissions: async (courseId: string): Promise<HomeworkSubmission[]> =>
    (await readWorks(courseId)).map(normalizeHomeworkSubmission),

  /** What the learner has handed in for these courses, the newest first. */
  async getOwnWorks(courseIds: string[]): Promise<HomeworkResult[]> {
    const works = await Promise.all(courseIds.map(readWorksLeft))
    return works
      .flat()
      .filter(({ user, userId }) => (user?.id || userId) === getCurrentUserId()) // a teacher gets everybody's
      .map(toHomeworkResult)
      .sort((one, other) => other.submittedAt.localeCompare(one.submittedAt))
  },

  getWorkResult: async (workId: string): Promise<HomeworkResult> =>
    toHomeworkResult(await getRecord<ServerHomework>(path`/courses/works/${workId}`)),
}
