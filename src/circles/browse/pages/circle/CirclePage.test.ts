import { refuseNext } from '@server/app'
import { classicistId, findAccount, newcomerId, practitionerId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { findMember } from '@server/circles/browse/memberships'
import { markPaid, orderRight, orders } from '@server/orders/orders'
import { screen } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { currentPagePath } from '@/core/navigation/navigation'
import { cutRoad, holdRoad } from '@/testing/cutRoad'
import { press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

const address = '/pkg-circle/circles/detail?id='
const busy = new Refusal('服务繁忙')

test('who comes from paying is asked to confirm, never to pay again', async () => {
  const { id } = orderRight(findAccount(newcomerId)!, 'CIRCLE_JOIN', '101')
  signIn(newcomerId)
  await visit(`${address}101&paymentSuccess=1&paymentOrderId=${id}`)
  await screen.findByText('订单状态尚未确认，请稍后重试')

  markPaid(orders.records.find((order) => order.id === id)!, 'ALIPAY', 'trade')
  refuseNext('POST /circles/101/join/confirm', busy)
  await press('重新确认入圈权益')
  await screen.findByText('服务繁忙')
  expect(screen.queryByRole('dialog')).toBeNull()

  await press('重新确认入圈权益')
  await screen.findByRole('button', { name: '发动态' })
  expect(currentPagePath()).toBe(`${address}101`)
})

test('a circle with rules is joined once they are agreed to', async () => {
  signIn(newcomerId)
  await visit(`${address}107`)
  await press('免费加入')
  await screen.findByText('只谈滋味与用法，不发售卖链接。')
  await press('确认并继续加入')
  expect(findMember('107', newcomerId)).toBeUndefined()

  await press('我已阅读并同意本圈规则', 'checkbox')
  await press('确认并继续加入')
  await screen.findByRole('button', { name: '发动态' })
})

test('an owner whose status cannot be read has no tools until it can', async () => {
  signIn(classicistId)
  refuseNext('GET /circles/103/join/status', busy)
  await visit(`${address}103`)
  const retry = await screen.findByRole('button', { name: '状态未确认 · 重试' })
  expect(screen.queryByText('管理')).toBeNull()
  retry.click()
  await press('发布内容')
  await press(/写文章/)
  await expect.poll(currentPagePath).toBe('/pkg-circle/circles/editor?circleId=103&type=article')
})

test('an owner is not led to write a paid question to themselves', async () => {
  signIn(practitionerId)
  await visit(`${address}101`)
  await press('问答', 'tab')
  ;(await screen.findAllByRole('button', { name: '提问' }))[0].click()
  await screen.findByText('不能向自己提问')
  expect(currentPagePath()).toBe(`${address}101`)
})

test('a like shows in both tabs, and one that fails is taken back in both', async () => {
  signIn(classicistId)
  await visit(`${address}103`)
  const countLiked = () => screen.queryAllByRole('button', { name: '取消点赞' }).length
  await press('精华', 'tab')
  await screen.findAllByRole('button', { name: '点赞' })
  const before = countLiked()

  cutRoad('POST /interaction/like', 'there')
  screen.getAllByRole('button', { name: '点赞' })[0].click()
  await screen.findByText('操作失败，请重试')
  expect(countLiked()).toBe(before)

  await press('推荐', 'tab')
  await expect.poll(() => screen.queryByText('已到卷尾')).not.toBeNull()
  const beforeAtHome = countLiked()
  await press('精华', 'tab')
  await expect.poll(() => screen.queryByText('已到卷尾')).toBeNull()
  void holdRoad('POST /interaction/like')
  screen.getAllByRole('button', { name: '点赞' })[0].click()
  await press('推荐', 'tab')
  await expect.poll(countLiked).toBe(beforeAtHome + 1)
})

test('a stranger is told that a paid circle holds more than its samples', async () => {
  await visit(`${address}101`)
  await screen.findByText(/^加入后解锁全部 \d+ 条内容$/)
  expect(screen.queryByText('已到卷尾')).toBeNull()
  await press('精华', 'tab')
  await screen.findByText(/^加入后解锁全部 \d+ 条内容$/)
  expect(screen.queryByText('本圈还没有精华内容')).toBeNull()
})

test('a visitor who likes is asked to sign in, not told that it failed', async () => {
  await visit(`${address}105`)
  ;(await screen.findAllByRole('button', { name: '点赞' }))[0].click()
  await screen.findByRole('tab', { name: '密码登录' })
})

test('articles that fail alone leave the posts, and come with a retry', async () => {
  signIn()
  refuseNext('GET /articles', busy)
  await visit(`${address}103`)
  await screen.findByText('部分内容加载失败，请重试')
  screen.getAllByRole('button', { name: '阅读动态全文' })
  await press('文章', 'tab')
  await press('重试加载圈内文章')
  await screen.findAllByRole('link', { name: /^文章：/ })
})
