import { memberId, practitionerId, readerId } from '@server/base/accounts'
import { screen } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { fill, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

test.each([
  [readerId, '/pkg-course/reviews/index?id=1003', '写个评价', '评价内容', '提交评价', '评价已发布'],
  [readerId, '/pkg-course/qa/index?id=1003', '我要提问', '你的问题', '提交问题', '提问已提交'],
  [
    practitionerId,
    '/pkg-creator/course-reviews/index?id=1013',
    '回复评价',
    '回复内容',
    '发布回复',
    '回复成功',
  ],
])('%s, %s: what was typed after %s is there after a reload, until it is sent', async (...given) => {
  const [userId, page, begin, field, send, done] = given
  signIn(userId)
  await visit(page)
  await press(begin)
  await fill(field, '写到一半')
  await visit(page)
  await screen.findByDisplayValue('写到一半')
  await press(send)
  await screen.findByText(done)
  await visit(page)
  await screen.findByText('写到一半')
  expect(screen.queryByDisplayValue('写到一半')).toBeNull()
})

test('a question to the assistant of a course is there after a reload, until it is answered', async () => {
  const page = '/pkg-course/assistant/index?id=1003'
  signIn(readerId)
  await visit(page)
  await fill('输入本课程问题', '乾卦讲的是什么？')
  await visit(page)
  await screen.findByDisplayValue('乾卦讲的是什么？')
  await press(/^提问/)
  await screen.findByText(/六个阶段/)
  await visit(page)
  expect((await screen.findByLabelText<HTMLTextAreaElement>('输入本课程问题')).value).toBe('')
})

test('so is an application for a station', async () => {
  const page = '/pkg-mine/role-apply/index?role=offline_station'
  signIn(readerId)
  await visit(page)
  await fill('详细地址', '写到一半')
  await visit(page)
  await screen.findByDisplayValue('写到一半')
})

test.each([
  ['/pkg-course/reviews/index?id=1003', '写个评价', '评价内容'],
  ['/pkg-course/qa/index?id=1003', '我要提问', '你的问题'],
])('%s: closing the sheet loses no words', async (page, begin, field) => {
  signIn(readerId)
  await visit(page)
  await press(begin)
  await fill(field, '写到一半')
  await press('关闭')
  await press(begin)
  await screen.findByDisplayValue('写到一半')
})

test('the next person to sign in does not see whose identity was being checked', async () => {
  signIn(readerId)
  await visit('/pkg-mine/verification/index')
  await fill('身份证号', '110101199003078515')
  signIn(memberId)
  await expect.poll(() => screen.queryByDisplayValue('110101199003078515')).toBeNull()
  expect((await screen.findByLabelText<HTMLInputElement>('身份证号')).value).toBe('')
})
