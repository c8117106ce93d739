import { practitionerId } from '@server/base/accounts'
import { articles } from '@server/circles/posts/articles'
import { courses } from '@server/courses/catalogue/courses'
import { screen } from '@testing-library/dom'
import { beforeEach, expect, test, vi } from 'vitest'
import { suspendSession } from '@/core/session/session'
import * as dialogs from '@/platform/dialogs'
import { storage } from '@/platform/storage'
import { cutRoad } from '@/testing/cutRoad'
import { fill, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

const address = '/pkg-circle/circles/publish'
beforeEach(() => signIn(practitionerId))

test('without a circle there is nothing to publish into', async () => {
  await visit(`${address}?type=article`)
  await screen.findByText(/还没有选择圈子/)
  expect(screen.queryByRole('button', { name: '发布文章' })).toBeNull()
})

test('a restored article is published with its angle brackets, and its draft goes', async () => {
  const a = { title: '强弱', content: '身<杀 则用印', cover: '/cover.png' }
  storage.set('draft:circle-publish', JSON.stringify({ selectedType: 'article', a }))
  await visit(`${address}?circleId=101&type=course`)
  await press('恢复')
  await press('发布文章')
  await screen.findByText('发布成功')
  expect(articles.records[0]).toMatchObject({ circleId: '101', content: '<p>身&lt;杀 则用印</p>' })
  dispatchEvent(new Event('pagehide'))
  expect(storage.get('draft:circle-publish')).toBeUndefined()
})

test('opened after the session has run out, it offers the draft once its writer is back', async () => {
  vi.spyOn(dialogs, 'confirm').mockResolvedValue(true)
  storage.set('draft:circle-publish', JSON.stringify({ selectedType: 'course', c: { title: '十神十讲' } }))
  suspendSession()
  const stack = await visit(`${address}?circleId=101&type=course`)
  await stack.push('/pkg-auth/login/index')
  signIn(practitionerId)
  await stack.back()
  await screen.findByDisplayValue('十神十讲')
})

test('a course for the circle is on its shelf at once, and only once when the answer was lost', async () => {
  await visit(`${address}?circleId=101&type=course`)
  await fill('课程名称', '藏干七讲')
  await fill('课程简介', '从寅申巳亥讲起。')
  await fill('价格', '19.9')
  cutRoad('POST /courses', 'back')
  await press('创建课程')
  const made = () => courses.records.filter(({ title }) => title === '藏干七讲')
  await expect.poll(made).toHaveLength(1)
  await press('创建课程')
  await screen.findByText('创建成功')
  expect(made()).toMatchObject([{ circleId: '101', type: 'TEXT', price: 19.9, auditStatus: 'APPROVED' }])
})

test('a course says all that it lacks at once', async () => {
  await visit(`${address}?circleId=101&type=course`)
  await fill('价格', '')
  await press('创建课程')
  for (const error of ['请输入课程名称', '请输入课程简介', '请设置价格']) await screen.findByText(error)
})
