import { formatDateTime } from '@/core/format'
import { type Sent, toNumber } from '@/core/server/sent'
import { type Person, type ServerPerson, toPerson } from './serverCourse'

interface Homework {
  id: string
  chapterId: string
  chapterTitle: string
  content: string
  images: string[]
  submittedAt: string
  status: 'graded' | 'pending'
}

/** As a teacher sees it in a list. */
export interface HomeworkSubmission extends Homework {
  student: Person
  wordCount: number
}

/** As its author sees it. */
export interface HomeworkResult extends Homework {
  courseTitle: string
  score?: number
  maxScore: number
  feedback?: string
  suggestions: string[]
  canResubmit: boolean
}

export interface HomeworkRequirement {
  /** Of the lesson. */
  id: string
  title: string
  description: string
  chapterTitle: string
  courseId: string
  courseTitle: string
  maxImages: number
  minWords: number
}

export interface HomeworkReceipt {
  id: string
  createdAt: string
}

export type ServerHomework = Sent<{
  id: string
  userId: string
  user: ServerPerson
  chapterId: string
  chapter: Sent<{ title: string }>
  course: Sent<{ title: string }>
  /** With its pictures as markup. */
  content: string
  score: number
  feedback: string
  createdAt: string
}>

const pictureMarkup = /!\[作业图片\]\(([^)]+)\)/g

function toHomework(raw: ServerHomework): Homework {
  const text = raw.content ?? ''
  return {
    id: raw.id || '',
    chapterId: raw.chapterId || '',
    chapterTitle: raw.chapter?.title || '',
    content: text.replace(pictureMarkup, '').trim(),
    images: [...text.matchAll(pictureMarkup)].map(([, address]) => address),
    submittedAt: formatDateTime(raw.createdAt),
    status: raw.score === undefined || raw.score === null ? 'pending' : 'graded',
  }
}

export function normalizeHomeworkSubmission(raw: ServerHomework): HomeworkSubmission {
  const homework = toHomework(raw)
  const student = toPerson({ ...raw.user, id: raw.user?.id || raw.userId }, '学员')
  return { ...homework, student, wordCount: [...homework.content].length }
}

export function toHomeworkResult(raw: ServerHomework): HomeworkResult {
  const homework = toHomework(raw)
  return {
    ...homework,
    courseTitle: raw.course?.title || '',
    score: homework.status === 'graded' ? toNumber(raw.score) : undefined,
    maxScore: 100,
    feedback: raw.feedback || undefined,
    suggestions: [],
    canResubmit: false,
  }
}

export const toHomeworkRequirement = (
  id: string,
  chapterTitle: string,
  courseId: string,
  courseTitle: string,
): HomeworkRequirement => ({
  id,
  title: `${chapterTitle || '本章'} · 课后作业`,
  description:
    '请结合本章所学内容，提交你的学习心得与练习思考。要求：条理清晰、结合课程案例展开，鼓励图文并茂。',
  chapterTitle,
  courseId,
  courseTitle,
  maxImages: 9,
  minWords: 100,
})
