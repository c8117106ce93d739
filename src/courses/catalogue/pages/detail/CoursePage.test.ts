import { refuseNext } from '@server/app'
import { memberId, readerId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { hasRight } from '@server/base/rights'
import { screen } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { currentPagePath } from '@/core/navigation/navigation'
import { readStorage } from '@/platform/storage'
import { cutRoad } from '@/testing/cutRoad'
import { press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

const open = (id: string) => visit(`/pkg-course/detail/index?id=${id}`)

test.each([
  ['a visitor, reduced', undefined, '1001', '立即抢购 ¥199'],
  ['a visitor, free', undefined, '1002', '免费订阅'],
  ['a reader, free for members', readerId, '1016', /^立即购买 ¥118\s*会员免费学$/],
  ['a member, free for members', memberId, '1016', '继续学习'],
  ['its buyer', readerId, '1003', '继续学习'],
  ['who has finished it', readerId, '1011', '查看证书'],
])('the main button for %s', async (_, userId, id, name) => {
  if (userId) signIn(userId)
  await open(id)
  await screen.findByRole('button', { name })
})

test('access that could not be read shows no price and no lock, and can be asked for again', async () => {
  signIn()
  refuseNext('GET /courses/1003/access', new Refusal('服务繁忙', 500, 500))
  await open('1003')
  await screen.findByText('暂时无法确认学习权限')
  expect(screen.queryByText('限时优惠')).toBeNull()
  expect(screen.queryByLabelText('未解锁')).toBeNull()
  await press('重新检查')
  await screen.findByText('本课程AI助理 · 文字问答与语音')
})

test('whose progress could not be read goes on where they stopped all the same', async () => {
  signIn()
  refuseNext('GET /courses/1003/progress', new Refusal('服务繁忙', 500, 500))
  await open('1003')
  await screen.findByText('待同步')
  screen.getAllByRole('button', { name: '继续学习' })[0].click()
  await expect.poll(currentPagePath).toBe('/pkg-course/player/index?id=1003&lesson=1003-4')
})

test('a subscription whose answer is lost is found by the next tap', async () => {
  signIn()
  await open('1014')
  await screen.findByText('加入我的课程')
  cutRoad('POST /courses/1014/purchase', 'back')
  await press('将免费课加入我的课程')
  await screen.findByText(/网络/)
  expect(hasRight(readerId, 'COURSE', '1014')).toBe(true)
  await press('将免费课加入我的课程')
  await expect.poll(() => screen.queryByLabelText('将免费课加入我的课程')).toBeNull()
})

test('a visitor is kept from a locked lesson, and signs in on the way to a trial', async () => {
  await open('1001')
  await screen.findAllByLabelText('未解锁')
  await press(/^藏干与月令/)
  await screen.findByText('请购买课程后观看')
  await press(/^天干地支/)
  await expect.poll(currentPagePath).toBe('/pkg-auth/login/index')
  expect(readStorage('login:redirect')).toBe('/pkg-course/player/index?id=1001&lesson=1001-1')
})

test('a free course has no locks for a visitor, who signs in on the way to any lesson', async () => {
  await open('1014')
  await screen.findByRole('button', { name: '免费订阅' })
  expect(screen.queryByLabelText('未解锁')).toBeNull()
  await press(/^寒来暑往/)
  await expect.poll(currentPagePath).toBe('/pkg-auth/login/index')
})

test('without an id the page says so', async () => {
  await open('')
  await screen.findByText('缺少课程参数，请重新打开课程')
})
