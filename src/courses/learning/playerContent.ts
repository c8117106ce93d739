import { type Sent, toNumber } from '@/core/server/sent'
import type { LessonItem } from '@/courses/catalogue/lesson'
import type { ServerCourse } from '@/courses/catalogue/serverCourse'
import { isValidProgressSnapshot, type ServerProgressState, serverResumePosition } from './progressSnapshot'

interface Neighbour {
  id: string
  title: string
  chapterId: string
}

/** What the player knows of a course. It is read once, however many of its lessons follow each other. */
export interface PlayedCourse {
  id: string
  /** Missing when it could not be read: its lessons play all the same. */
  record?: ServerCourse
  /** In the order of the course. */
  lessons: LessonItem[]
}

/** One lesson with all that is needed to play or read it. */
export interface PlayerContent extends ServerProgressState {
  id: string
  title: string
  courseId: string
  courseTitle: string
  courseType: string
  cover: string
  /** Of the film or the recording. */
  videoUrl: string
  /** Of a text lesson: markup for `RichText`, which cleans it. */
  content: string
  duration: number
  /** Where the server would go on, in seconds. */
  currentProgress: number
  progressPercent: number
  nextLesson?: Neighbour
  prevLesson?: Neighbour
}

export type ServerContent = Sent<
  Pick<
    PlayerContent,
    | 'id'
    | 'title'
    | 'courseId'
    | 'courseTitle'
    | 'courseType'
    | 'cover'
    | 'content'
    | 'duration'
    | 'resourceVersion'
  > & { course: ServerCourse; mediaUrl: string }
> & { progressSnapshot?: unknown }

const isTextType = (courseType: string) => courseType === 'TEXT' || courseType === 'EBOOK'

export const isTextLesson = ({ courseType }: PlayerContent) => isTextType(courseType)

export const isLessonCompleted = ({ progressSnapshot }: PlayerContent) =>
  isValidProgressSnapshot(progressSnapshot) && progressSnapshot.completed

export const toProgressState = ({
  resourceVersion,
  progressSnapshot,
}: ServerContent): ServerProgressState => ({
  resourceVersion: resourceVersion || '',
  progressSnapshot,
})

const toNeighbour = (lesson?: LessonItem): Neighbour | undefined =>
  lesson?.id ? { id: lesson.id, title: lesson.title, chapterId: lesson.id } : undefined

export function toPlayerContent(raw: ServerContent, { id, record, lessons }: PlayedCourse): PlayerContent {
  const courseType = (raw.courseType || record?.type || 'VIDEO').toUpperCase()
  const isText = isTextType(courseType)
  const state = toProgressState(raw)
  const place = lessons.findIndex((lesson) => lesson.id === raw.id)
  return {
    id: raw.id || '',
    title: raw.title || '',
    courseId: id,
    courseTitle: raw.courseTitle || record?.title || '',
    courseType,
    cover: raw.cover || record?.cover || '',
    videoUrl: isText ? '' : raw.mediaUrl || raw.content || '',
    content: isText ? raw.content || '' : '',
    duration: toNumber(raw.duration),
    currentProgress: serverResumePosition(state),
    ...state,
    progressPercent: Math.min(100, Math.max(0, toNumber(Object(raw.progressSnapshot).progress))),
    nextLesson: place < 0 ? undefined : toNeighbour(lessons[place + 1]),
    prevLesson: toNeighbour(lessons[place - 1]),
  }
}
