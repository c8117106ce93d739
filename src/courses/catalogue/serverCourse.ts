import { listIn } from '@/core/server/listIn'
import type { Sent } from '@/core/server/sent'

export type ServerPerson = Sent<{ id: string; nickname: string; avatar: string }>

export type ServerLesson = Sent<{
  id: string
  title: string
  duration: number
  freeTrial: boolean
  sortOrder: number
}>

export type ServerProgress = Sent<{
  chapterId: string
  completed: boolean
  progress: number
  updatedAt: string
}>

export type ServerCourse = Sent<{
  id: string
  title: string
  cover: string
  intro: string
  type: string
  price: number | string
  originalPrice: number | string
  studentCount: number
  categoryLevel1: string
  circle: Sent<{ name: string }>
  circleId: string
  user: ServerPerson
  _count: Sent<{ chapters: number; reviews: number }>
  chapters: ServerLesson[]
  memberFree: boolean
  detailImages: string[]
  auditStatus: string
  visibility: string
  createdAt: string
}>

export interface Person {
  id: string
  name: string
  avatar: string
}

export const toPerson = (raw: ServerPerson | null | undefined, unnamed: string): Person => ({
  id: raw?.id || '',
  name: raw?.nickname || unnamed,
  avatar: raw?.avatar || '',
})

export const unwrapList = <T>(answer: unknown) => listIn<T>(answer, 'list', 'items', 'courses')
