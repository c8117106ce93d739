import { classicistId, memberId, newcomerId, poetId, practitionerId, readerId } from '@server/base/accounts'
import { finishTask, tasks } from '@server/base/later'
import { callAs } from '@server/testing/callAs'
import { expect, test } from 'vitest'

const course = { title: '《中庸》十讲', type: 'TEXT', price: 59, visibility: 'PLATFORM' }
const finishAll = () => [...tasks.records.values()].map((task) => finishTask(task))

test.each<[string, string | undefined, string, object | undefined, number]>([
  ['a reader publishes', readerId, 'POST /courses', course, 403],
  [
    "a teacher publishes in another's circle",
    classicistId,
    'POST /courses',
    { ...course, circleId: '101' },
    403,
  ],
  ['a price is below nothing', classicistId, 'POST /courses', { ...course, price: -1 }, 400],
  [
    'a name is not verified',
    readerId,
    'POST /teacher/certification',
    { realName: '林砚', title: '易学' },
    403,
  ],
  ['a stranger reviews', readerId, 'POST /courses/1001/reviews', { rating: 5, content: '好' }, 403],
  [
    'a teacher reviews their own',
    practitionerId,
    'POST /courses/1001/reviews',
    { rating: 5, content: '好' },
    403,
  ],
  ['another teacher replies', classicistId, 'PUT /courses/reviews/review-1001-1/reply', { reply: '谢' }, 403],
  ['a stranger asks the assistant', readerId, 'POST /courses/1001/assistant/ask', { question: '月令' }, 403],
  [
    'a lesson is of another course',
    readerId,
    'POST /courses/1003/questions',
    { question: '问', chapterId: '1001-1' },
    400,
  ],
])('refused: %s', async (_, userId, call, body, code) => {
  expect((await callAs(userId, call, body)).code).toBe(code)
})

test('a course sent twice is one, and exists for others only once it is approved', async () => {
  const { id } = (await callAs(classicistId, 'POST /courses', course)).data
  expect((await callAs(classicistId, 'POST /courses', course)).data.id).toBe(id)
  expect((await callAs(readerId, `GET /courses/${id}`)).code).toBe(404)
  expect((await callAs(readerId, `POST /courses/${id}/purchase`)).code).toBe(404)

  finishAll()
  expect((await callAs(undefined, 'GET /courses?keyword=中庸')).data).toMatchObject([{ id }])
  expect((await callAs(readerId, `POST /courses/${id}/purchase`)).data.amount).toBe(59)
})

test('a course that is kept to a circle is closed to strangers and in no public list', async () => {
  const { id } = (await callAs(classicistId, 'POST /courses', { ...course, visibility: 'CIRCLE_ONLY' })).data
  finishAll()
  expect((await callAs(newcomerId, `POST /courses/${id}/purchase`)).code).toBe(403)
  expect((await callAs(classicistId, 'GET /courses?keyword=中庸')).data).toHaveLength(0)
  expect((await callAs(classicistId, 'GET /courses?keyword=中庸&circleId=103')).data).toHaveLength(1)
})

test('a name is checked three times a day', async () => {
  const check = (userId: string, idCard: string) =>
    callAs(userId, 'POST /identity/verify', { name: '林砚', idCard })
  for (const _ of [1, 2, 3]) expect((await check(readerId, '110105194912310021')).data.passed).toBe(false)
  expect((await check(readerId, '11010519491231002X')).code).toBe(429)
  expect((await check(poetId, '11010519491231002X')).data.passed).toBe(true)
})

test('a review or a question that is sent again after a lost answer counts once, and the question is answered', async () => {
  for (const _ of [1, 2]) {
    await callAs(memberId, 'POST /courses/1004/reviews', { rating: 2, content: '太短' })
    await callAs(memberId, 'POST /courses/1004/questions', { question: '灞桥折柳是怎么回事' })
  }
  expect((await callAs(undefined, 'GET /courses/1004/rating')).data).toEqual({ avgRating: 4, reviewCount: 3 })
  finishAll()
  expect((await callAs(undefined, 'GET /courses/1004/questions')).data.questions).toMatchObject([
    { answer: expect.stringContaining('灞桥') },
  ])
})
