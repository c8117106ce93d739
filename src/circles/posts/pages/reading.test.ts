import { refuseNext } from '@server/app'
import { classicistId, memberId, readerId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { toTarget } from '@server/catalogue/catalogue'
import { hasMark, setMark } from '@server/content/marks'
import { screen, within } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import { press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

test('an article knows whom the reader follows, and a tap never takes away what it says it has set', async () => {
  signIn()
  const article = toTarget('article', '2001')
  setMark('collect', readerId, article)
  refuseNext('GET /interaction/collect', new Refusal('服务繁忙'))
  await visit('/articles/2001')
  await screen.findByRole('button', { name: '已关注' })

  const calls = vi.spyOn(globalThis, 'fetch')
  await press('收藏')
  await expect
    .poll(() => calls.mock.calls.filter(([, options]) => options?.method === 'POST').length)
    .toBeGreaterThan(1)
  await expect.poll(() => hasMark('collect', readerId, article)).toBe(true)
  screen.getByRole('button', { name: '收藏', pressed: true })
})

test.each([
  ['a visitor', undefined, ['举报']],
  ['a member', memberId, ['举报']],
  ['its author', readerId, ['删除帖子']],
  ['the owner', classicistId, ['置顶帖子', '取消精华', '删除帖子']],
])('the menu of a post for %s', async (_, userId, items) => {
  if (userId) signIn(userId)
  await visit('/pkg-circle/circles/post?id=7002')
  await press('帖子操作')
  const menu = within(await screen.findByRole('dialog'))
  const labels = () =>
    menu
      .getAllByRole('button')
      .map((button) => button.textContent?.trim())
      .filter(Boolean)
  await expect.poll(labels).toEqual(items)
})

test('a post that is gone says so', async () => {
  await visit('/pkg-circle/circles/post?id=gone')
  await screen.findByText(/若内容已被作者删除/)
})
