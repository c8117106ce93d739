import { app } from '@server/app'
import { addAccount, memberId, newcomerId, readerId } from '@server/base/accounts'
import { listNotifications } from '@server/base/notify'
import { grantRight, moveRights, rights } from '@server/base/rights'
import { courses, findCourse } from '@server/courses/catalogue/courses'
import { callAs } from '@server/testing/callAs'
import { expect, onTestFinished, test, vi } from 'vitest'
import { isTextCourse } from './openLesson'

const read = (userId: string | undefined, lessonId: string) =>
  callAs(userId, `GET /courses/chapters/${lessonId}/content`)

async function save(userId: string, lessonId: string, changes: object) {
  const { resourceVersion, progressSnapshot } = (await read(userId, lessonId)).data
  const body = {
    resourceVersion,
    expectedRevision: progressSnapshot.revision,
    positionSeconds: 0,
    progress: 1,
  }
  return callAs(userId, `PUT /courses/chapters/${lessonId}/progress`, { ...body, ...changes })
}

test('what is not bought is withheld, but for the lesson to try', async () => {
  expect((await read(undefined, '1001-1')).code).toBe(401)
  expect((await read(readerId, '1001-1')).data.mediaUrl).toBeTruthy()
  expect((await read(readerId, '1001-2')).message).toBe('请购买课程后观看')
  expect((await read(readerId, '1012-2')).code).toBe(403)
  expect((await save(readerId, '1001-1', {})).code).toBe(403)
})

test('a film comes in pieces, only at the address that was given, not on the next day and not after a refund', async () => {
  const { mediaUrl } = (await read(readerId, '1003-2')).data
  const piece = await app.request(mediaUrl, { headers: { Range: 'bytes=4-7' } })
  expect([piece.status, await piece.text()]).toEqual([206, 'ftyp'])
  expect((await app.request(mediaUrl.replace('1003-2', '1003-3'))).status).toBe(403)
  const tomorrow = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 24 * 3600_000)
  expect((await app.request(mediaUrl)).status).toBe(403)
  tomorrow.mockRestore()
  expect((await app.request(mediaUrl)).status).toBe(200)
  rights.records.splice(0)
  expect((await app.request(mediaUrl)).status).toBe(403)
})

test('every text lesson is written out, and every other course has its file', async () => {
  for (const course of courses.records) {
    for (const { id } of isTextCourse(course) ? course.lessons : course.lessons.slice(0, 1)) {
      const { content, mediaUrl } = (await read(course.teacherId, id)).data
      if (isTextCourse(course)) expect(content.length, id).toBeGreaterThan(250)
      else expect((await app.request(mediaUrl)).status, id).toBe(200)
    }
  }
})

test('a save builds on the newest revision of the same lesson, and never undoes its completion', async () => {
  expect((await save(readerId, '1003-4', { positionSeconds: 12.7, progress: 100 })).data).toMatchObject({
    revision: 1,
    positionSeconds: 12,
    completed: true,
  })
  expect((await save(readerId, '1003-4', { expectedRevision: 0 })).code).toBe(409)
  expect((await save(readerId, '1003-4', { resourceVersion: 'a'.repeat(64) })).code).toBe(409)
  expect((await save(readerId, '1003-4', { progress: 101 })).code).toBe(400)
  expect((await save(readerId, '1003-4', { progress: 5 })).data).toMatchObject({
    revision: 2,
    progress: 5,
    completed: true,
  })
})

test('the plan and the certificate follow from the finished lessons', async () => {
  const certificate = () => callAs(newcomerId, 'GET /courses/1002/certificate')
  for (const { id } of findCourse('1002')!.lessons) {
    expect((await certificate()).message).toBe('学完全部课时后即可领取证书')
    await save(newcomerId, id, { progress: 100 })
  }
  expect((await certificate()).data).toMatchObject({ studentName: '墨友0004', courseName: '《论语》一百则' })
  expect((await callAs(newcomerId, 'GET /courses/study-plan')).data).toMatchObject({
    streak: 1,
    courses: [{ courseId: '1002', completedLessons: 5, totalLessons: 5 }],
  })
})

test('homework is taken once, marked after a minute, and read only by its author and the teacher', async () => {
  const body = {
    content: `孔子说：“温故而知新，可以为师矣。学而不思则罔，思而不学则殆。”${'旧书重读，要从旧的里面看出新的来。'.repeat(6)}`,
    images: ['https://a.example/1.png'],
  }
  const handIn = (sent: object, lessonId = '1002-4') =>
    callAs(readerId, `POST /courses/chapters/${lessonId}/works`, sent)
  expect((await handIn({ content: '太短' })).code).toBe(400)
  expect((await handIn(body, '1001-1')).code).toBe(403)
  const { id, score } = (await handIn(body)).data
  expect([score, (await handIn(body)).data.id]).toEqual([undefined, id])

  vi.setSystemTime(Date.now() + 61_000)
  onTestFinished(() => void vi.useRealTimers())
  const readAs = (userId: string) => callAs(userId, `GET /courses/works/${id}`)
  expect((await readAs(readerId)).data).toMatchObject({
    score: 88,
    feedback: expect.stringContaining('「旧书重读，要从旧的里面看出新的来」这一句，是你自己的体会'),
    content: expect.stringContaining('![作业图片](https://a.example/1.png)'),
  })
  expect(listNotifications(readerId)[0].title).toBe('作业已批改：温故而知新')
  expect((await readAs(findCourse('1002')!.teacherId)).code).toBe(200)
  expect((await readAs(memberId)).code).toBe(404)
})

test('progress follows the course from a guest to their account', async () => {
  const guestId = addAccount({ id: 'guest-1', phone: '', nickname: '游客', isGuest: true }).id
  grantRight({ userId: guestId, kind: 'COURSE', targetId: '1003', refId: 'bought-as-guest' })
  await save(guestId, '1003-1', { positionSeconds: 20, progress: 30 })
  await save(guestId, '1003-4', { progress: 100 })

  moveRights(guestId, readerId)
  expect((await read(readerId, '1003-1')).data.progressSnapshot).toMatchObject({
    positionSeconds: 20,
    completed: true,
  })
  expect((await read(readerId, '1003-4')).data.progressSnapshot.completed).toBe(true)
})
