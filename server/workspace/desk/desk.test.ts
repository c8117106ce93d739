import { memberId } from '@server/base/people'
import { daysAgo } from '@server/base/records'
import { callAs } from '@server/testing/callAs'
import { expect, test } from 'vitest'

test('who opens the desk for the first time has no days of practice; an old case counts', async () => {
  const countDays = async () => (await callAs(memberId, 'GET /practitioner/profile')).data.stats.joinDays
  expect(await countDays()).toBe(0)
  const old = { title: '头一单', category: 'bazi', occurredAt: daysAgo(100).slice(0, 10) }
  await callAs(memberId, 'POST /practitioner/cases', old)
  expect(await countDays()).toBe(101)
})
