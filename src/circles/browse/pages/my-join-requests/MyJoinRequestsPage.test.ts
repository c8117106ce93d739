import { refuseNext } from '@server/app'
import { Refusal } from '@server/base/answers'
import { joinRequests } from '@server/circles/browse/joinRequests'
import { screen, within } from '@testing-library/dom'
import { beforeEach, expect, test } from 'vitest'
import { currentPagePath } from '@/core/navigation/navigation'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

const address = '/pkg-circle/circles/my-join-requests'

beforeEach(() => signIn())

async function cardOf(circle: string) {
  const card = (await screen.findByText(circle)).closest('article')
  return within(card as HTMLElement)
}

test('each request says how it stands and what can be done next', async () => {
  await visit(address)

  const pending = await cardOf('紫微斗数夜谈')
  pending.getByText('待审核')
  pending.getByText('2 天前提交 · 等待圈主处理')

  const rejected = await cardOf('老庄会读')
  rejected.getByText('圈主留言：本期名额已满，欢迎下月再来申请。')
  const rejectedWithoutReason = await cardOf('杨公风水堂')
  expect(rejectedWithoutReason.queryByText(/圈主留言/)).toBeNull()
  rejectedWithoutReason.getByRole('button', { name: '重新申请' }).click()
  await expect.poll(currentPagePath).toBe('/pkg-circle/circles/preview?id=104')
})

test('an approved request leads into the circle', async () => {
  await visit(address)
  const approved = await cardOf('论语晨读')
  approved.getByRole('button', { name: '进入圈子' }).click()
  await expect.poll(currentPagePath).toBe('/pkg-circle/circles/detail?id=103')
})

test('opened from outside, the page goes back to the home page', async () => {
  await visit(address)
  screen.getByRole('button', { name: '返回' }).click()
  await expect.poll(currentPagePath).toBe('/pages/index/index')
})

test('without requests the page leads to the circles', async () => {
  joinRequests.records = []
  await visit(address)
  ;(await screen.findByRole('button', { name: '去发现圈子' })).click()
  await expect.poll(currentPagePath).toBe('/pages/circles/index')
})

test('coming back reloads the list, and a failure takes its place until a retry works', async () => {
  const stack = await visit(address)
  await cardOf('论语晨读')
  await stack.push('/pages/circles/index')

  refuseNext('GET /circles/my-join-requests', new Refusal('服务繁忙'))
  await stack.back()
  await screen.findByText('服务繁忙')
  expect(screen.queryByText('论语晨读')).toBeNull()

  screen.getByRole('button', { name: '重试' }).click()
  await cardOf('论语晨读')
})
