import { physicianId } from '@server/base/accounts'
import { screen } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'
import { describeDeadline } from './group'

test.each([
  [23, /^还剩 1 天 · \d{4}-/],
  [25, /^还剩 2 天/],
  [-1, /^今日截止/],
])('a deadline in %i hours reads %s', (hours, text) => {
  expect(describeDeadline(new Date(Date.now() + hours * 3_600_000).toISOString())).toMatch(text)
})

test('who is no member of a completed group gets no card', async () => {
  signIn(physicianId)
  await visit('/pkg-classics/shared-reading/detail?id=4603')
  await screen.findByText(/你还不是该共读组成员/)
  expect(screen.queryByText('保存结业卡')).toBeNull()
})
