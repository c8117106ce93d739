import { screen } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import { press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'
import { formatStudyDate } from './study'

test('the courses that one has joined stand in their tabs, with the last lesson', async () => {
  signIn()
  await visit('/mine/my-courses')
  await screen.findAllByText(/上次学到: ./)
  await press('已完结', 'tab')
  await screen.findByText('已获得证书')
})

test.each([
  [-0.01, '今天'],
  [20, '今天'],
  [30, '昨天'],
  [167, '6天前'],
  [168, '3月5日'],
])('%d hours ago is %s', (hours, text) => {
  vi.setSystemTime(new Date(2027, 2, 12, 9))
  expect(formatStudyDate(new Date(Date.now() - hours * 3_600_000).toISOString())).toBe(text)
})
