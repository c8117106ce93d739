import { Refusal } from '@server/base/answers'
import { type Notice, notify } from '@server/base/notify'
import { keep } from '@server/base/records'
import type { Circle } from './circleRecord'
import { firstCircles } from './firstCircles'

export type * from './circleRecord'

export const circles = keep(firstCircles)

export const findCircle = (id: string) => circles.records.find((circle) => circle.id === id)

export function needCircle(id: string): Circle {
  const circle = findCircle(id)
  if (!circle) throw new Refusal('圈子不存在或已解散', 404, 404)
  return circle
}

type Told = Partial<Notice> & { title: string }

/** News of a circle, a tap on which opens the circle. */
export const toCircleNews = <One extends Told>({ id, name }: Circle, notice: One) => ({
  type: 'SYSTEM' as const,
  category: 'GOVERN',
  content: name,
  targetType: 'CIRCLE',
  targetId: id,
  ...notice,
})

export const tellAbout = (circle: Circle, userId: string, notice: Told): void =>
  notify(userId, toCircleNews(circle, notice))

/** A post, as far as the counts of circles and members need to know it. */
export interface CountedPost {
  circleId: string
  authorId: string
  likes: number
  createdAt: string
}

let readPosts = (): CountedPost[] => []

/** Whoever keeps the posts says where the published ones are. */
export function countPostsFrom(read: () => CountedPost[]): void {
  readPosts = read
}

export const listCountedPosts = () => readPosts()
