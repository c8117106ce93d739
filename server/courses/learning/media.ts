import { readFile } from 'node:fs/promises'
import { findAccount } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { servePieces } from '@server/base/servePieces'
import { readSigned, signFor } from '@server/base/signedAddress'
import type { Course } from '@server/courses/catalogue/courses'
import { Hono } from 'hono'
import { openLesson } from './openLesson'

/** Every film and recording is a sample of this length, made by `scripts/lessonMedia.mjs`. */
export const sampleSeconds = 60

const filmOfCourse: Record<string, string> = {
  1001: 'ganzhi',
  1003: 'zhouyi',
  1005: 'seasons',
  1006: 'brush',
  1008: 'ganzhi',
  1013: 'ganzhi',
  1016: 'songci',
  1018: 'brush',
}

const sampleOf = ({ id, type }: Course) =>
  type === 'AUDIO'
    ? { name: 'strings.m4a', type: 'audio/mp4' }
    : { name: `${filmOfCourse[id] ?? 'study'}.mp4`, type: 'video/mp4' }

export const readSample = (name: string) => readFile(new URL(`./media/${name}`, import.meta.url))

export const signMediaAddress = (userId: string, lessonId: string) =>
  `/api/v1/lesson-media/${lessonId}?${signFor(userId, lessonId)}`

export const routes = new Hono()

routes.get('/lesson-media/:id', async (c) => {
  const lessonId = c.req.param('id')
  const user = findAccount(readSigned(c, lessonId) ?? '')
  if (!user) throw new Refusal('播放地址已失效', 403, 403)
  const { name, type } = sampleOf(openLesson(user, lessonId).course)
  return servePieces(c, await readSample(name), type)
})
