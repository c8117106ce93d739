import {
  type Sent,
  type ServerCourse,
  type ServerLesson,
  toFiniteNumber,
} from '@/courses/catalogue/serverCourse'
import { isValidProgressSnapshot, type ServerProgressState, serverResumePosition } from './progressSnapshot'

interface Neighbour {
  id: string
  title: string
  chapterId: string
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

const toNeighbour = (lesson?: ServerLesson): Neighbour | undefined =>
  lesson?.id ? { id: lesson.id, title: lesson.title || '', chapterId: lesson.id } : undefined

/** `lessons` are those of the course, in its order. */
export function toPlayerContent(
  raw: ServerContent,
  courseId: string,
  course: ServerCourse,
  lessons: ServerLesson[],
): PlayerContent {
  const courseType = (raw.courseType || course.type || 'VIDEO').toUpperCase()
  const isText = isTextType(courseType)
  const state = toProgressState(raw)
  const place = lessons.findIndex(({ id }) => id === raw.id)
  return {
    id: raw.id || '',
    title: raw.title || '',
    courseId,
    courseTitle: raw.courseTitle || course.title || '',
    courseType,
    cover: raw.cover || course.cover || '',
    videoUrl: isText ? '' : raw.mediaUrl || raw.content || '',
    content: isText ? raw.content || '' : '',
    duration: toFiniteNumber(raw.duration),
    currentProgress: serverResumePosition(state),
    ...state,
    progressPercent: Math.min(100, Math.max(0, toFiniteNumber(Object(raw.progressSnapshot).progress))),
    nextLesson: place < 0 ? undefined : toNeighbour(lessons[place + 1]),
    prevLesson: toNeighbour(lessons[place - 1]),
  }
}
