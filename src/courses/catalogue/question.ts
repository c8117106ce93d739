import { formatDate } from '@/core/format'
import type { Sent } from '@/core/server/sent'
import { type Person, type ServerPerson, toPerson } from './serverCourse'

export interface CourseQuestion {
  id: string
  content: string
  /** Empty until there is one. */
  answer: string
  author: Person
  chapterTitle: string
  createdAt: string
  isAnswered: boolean
  status: string
}

export interface CourseQuestionPage {
  questions: CourseQuestion[]
  total: number
}

export type ServerQuestion = Sent<{
  id: string
  question: string
  content: string
  answer: string
  user: ServerPerson
  chapter: Sent<{ title: string }>
  status: string
  createdAt: string
}>

export const normalizeCourseQuestion = (raw: ServerQuestion): CourseQuestion => ({
  id: raw.id || '',
  content: raw.question || raw.content || '',
  answer: raw.answer || '',
  author: toPerson(raw.user, '匿名'),
  chapterTitle: raw.chapter?.title || '',
  createdAt: formatDate(raw.createdAt),
  isAnswered: Boolean(raw.answer),
  status: raw.status || 'PENDING',
})
