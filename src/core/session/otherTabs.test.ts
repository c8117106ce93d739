import { practitionerId, readerId } from '@server/base/accounts'
import { beforeEach, expect, test, vi } from 'vitest'
import { alert } from '@/platform/dialogs'
import { storage } from '@/platform/storage'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'
import { getAccountRevision } from './session'

vi.mock('@/platform/dialogs')
beforeEach(() => void vi.mocked(alert).mockClear())

test.each([
  ['renews the token', readerId, readerId, { drops: false, tells: false }],
  ['signs a visitor in', '', readerId, { drops: true, tells: false }],
  ['signs somebody else in', readerId, practitionerId, { drops: true, tells: true }],
  ['signs out', readerId, '', { drops: true, tells: true }],
])('another tab %s', async (_, here, there, { drops, tells }) => {
  if (here) signIn(here)
  const stack = await visit('/pkg-auth/register/index')
  const [page] = stack.pages.value
  const revision = getAccountRevision()

  storage.set('auth_token', there && 'of the other tab')
  storage.set('userInfo', there && { id: there })
  dispatchEvent(new Event('storage'))

  expect(getAccountRevision() !== revision).toBe(drops)
  expect(vi.mocked(alert).mock.lastCall?.[0].message).toBe(tells ? '登录账号已变更，请重新操作' : undefined)
  await expect.poll(() => stack.pages.value[0] !== page).toBe(tells)
})
