import { memberId } from '@server/base/accounts'
import { listNotifications, notify } from '@server/base/notify'
import { screen } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'
import { findWayOn } from './circleNotification'

test.each([
  ['POST', '1&circleId=2#x', '/pkg-circle/circles/post?id=1%26circleId%3D2%23x'],
  ['CIRCLE_VIOLATION', null, '/pkg-circle/circles/sanction-notice'],
  ['CIRCLE_REFUND', null, undefined],
  ['QUESTION', '9701', '/pkg-circle/circles/question-detail?id=9701'],
  ['constructor', '1', undefined],
])('%s %s leads to %s', (targetType, targetId, address) => {
  expect(findWayOn({ targetType, targetId })?.address).toBe(address)
})

test('全部已读 reads the news of circles in every category, and no other', async () => {
  notify(memberId, { type: 'SYSTEM', title: '账号在新设备登录', content: '' })
  signIn(memberId)
  await visit('/pkg-circle/circles/notifications')
  ;(await screen.findByRole('tab', { name: /交易\s*1/ })).click()
  screen.getByRole('button', { name: '全部已读' }).click()
  await screen.findByText('已全部标为已读')
  expect(listNotifications(memberId).filter(({ isRead }) => !isRead)).toMatchObject([
    { title: '账号在新设备登录' },
  ])
})
