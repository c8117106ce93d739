import { app } from '@server/app'
import { poetId } from '@server/base/accounts'
import { later, waitForReview, withdrawFromReview } from '@server/base/later'
import { callAs } from '@server/testing/callAs'
import { afterEach, expect, test, vi } from 'vitest'

afterEach(() => void vi.useRealTimers())

function handIn() {
  const verdicts: string[] = []
  waitForReview({
    id: 'course-7',
    title: '课程《<词>》',
    userId: poetId,
    approve: () => verdicts.push('approved'),
    refuse: (reason) => verdicts.push(reason),
  })
  return verdicts
}

const decide = (form: Record<string, string>) =>
  app.request('/api/v1/dev/desk/course-7', { method: 'POST', body: new URLSearchParams(form) })

async function readNewsAfter(seconds: number) {
  vi.setSystemTime(Date.now() + seconds * 1000)
  return (await callAs(poetId, 'GET /notifications')).data.notifications
}

test('a review is approved after a minute, once, and its owner is told', async () => {
  const verdicts = handIn()
  expect(await readNewsAfter(50)).toEqual([])
  await readNewsAfter(10)
  expect(await readNewsAfter(60)).toMatchObject([{ type: 'AUDIT', title: '课程《<词>》已通过审核' }])
  expect(verdicts).toEqual(['approved'])
})

test('the desk refuses only with a reason, and what it has refused is not approved later', async () => {
  const verdicts = handIn()
  expect(await (await app.request('/api/v1/dev/desk')).text()).toContain('课程《&lt;词&gt;》')
  expect((await decide({ answer: 'refuse', reason: ' ' })).status).toBe(400)
  await decide({ answer: 'refuse', reason: '简介太短' })
  expect((await decide({ answer: 'approve' })).status).toBe(404)
  expect(await readNewsAfter(60)).toMatchObject([{ title: '课程《<词>》未通过审核', content: '简介太短' }])
  expect(verdicts).toEqual(['简介太短'])
})

test('what is withdrawn gets no verdict, and a task that fails keeps no other from its turn', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const verdicts = handIn()
  withdrawFromReview('course-7')
  later('批改作业', () => JSON.parse('{'))
  later('老师回答', () => verdicts.push('answered'))
  expect(await readNewsAfter(60)).toEqual([])
  expect(verdicts).toEqual(['answered'])
})
