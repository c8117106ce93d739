import { toNumber } from '@/core/server/sent'
import { type ServerLesson, type ServerProgress, unwrapList } from './serverCourse'

export interface LessonItem {
  id: string
  title: string
  /** Seconds. */
  duration: number
  /** May be tried without buying the course. */
  isFree: boolean
  /** Only where the learner's progress has been read. */
  isCompleted?: boolean
}

/** The server calls each lesson a chapter, so a chapter holds exactly one lesson, with its own id. */
export interface CourseLesson extends Omit<LessonItem, 'isCompleted'> {
  lessons: LessonItem[]
}

export interface ProgressChapter {
  id: string
  title: string
  lessons: {
    id: string
    title: string
    duration: number
    status: 'completed' | 'in-progress' | 'available'
  }[]
}

export interface CourseProgressSummary {
  id: string
  title: string
  totalLessons: number
  completedLessons: number
  progressPercent: number
}

/** The lessons of an answer, in the order of the course. */
export const sortLessons = (answer: unknown): ServerLesson[] =>
  [...unwrapList<ServerLesson>(answer)].sort(
    (one, other) => toNumber(one.sortOrder) - toNumber(other.sortOrder),
  )

const findEntry = (progress: ServerProgress[], lessonId: string) =>
  progress.find(({ chapterId }) => chapterId === lessonId)

export function toCourseLesson(raw: ServerLesson, progress?: ServerProgress[]): CourseLesson {
  const lesson = {
    id: raw.id || '',
    title: raw.title || '',
    duration: toNumber(raw.duration),
    isFree: Boolean(raw.freeTrial),
  }
  const completion = progress && { isCompleted: findEntry(progress, lesson.id)?.completed === true }
  return { ...lesson, lessons: [{ ...lesson, ...completion }] }
}

export function toProgressChapter(raw: ServerLesson, progress: ServerProgress[]): ProgressChapter {
  const { id, title, duration } = toCourseLesson(raw)
  const entry = findEntry(progress, id)
  const unfinished = toNumber(entry?.progress) > 0 ? 'in-progress' : 'available'
  return {
    id,
    title,
    lessons: [{ id, title, duration, status: entry?.completed ? 'completed' : unfinished }],
  }
}

export const listCompletedIds = (progress: ServerProgress[]): string[] =>
  progress.flatMap(({ chapterId, completed }) =>
    completed === true && typeof chapterId === 'string' ? chapterId : [],
  )

/** Where learning goes on; in a finished course with its last lesson. */
export const findNextLesson = <Lesson>(lessons: Lesson[], isCompleted: (lesson: Lesson) => unknown) =>
  lessons.find((lesson) => !isCompleted(lesson)) ?? lessons.at(-1)

export const percentOf = (completed: number, total: number) =>
  total ? Math.round((completed / total) * 100) : 0
