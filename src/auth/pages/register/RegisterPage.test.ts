import { accounts } from '@server/base/accounts'
import { sentCode } from '@server/base/smsCodes'
import { trackedBatches } from '@server/core/system'
import { screen } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { currentPagePath } from '@/core/navigation/navigation'
import { getCurrentUser } from '@/core/session/session'
import { analytics } from '@/core/shell/analytics'
import { writeStorage } from '@/platform/storage'
import { cutRoad } from '@/testing/cutRoad'
import { fill, press } from '@/testing/fill'
import { visit } from '@/testing/visit'

const phone = '13900001111'

test('a newcomer registers, chooses interests and comes back to where it began', async () => {
  await visit('/pkg-auth/register/index')
  writeStorage('login:redirect', '/circles/101')
  await fill('注册手机号', phone)
  await press('获取验证码')
  await screen.findByText('验证码已发送至 139****1111')
  await fill('注册短信验证码', '123')
  await press('下一步')
  await screen.findByText('请输入6位验证码')
  await fill('注册短信验证码', sentCode(phone, 'register')!)
  await press('下一步')

  await fill('昵称', '半山')
  await fill('注册密码', 'short')
  await screen.findByText('密码长度不能少于6位')
  await fill('注册密码', 'long enough')
  await fill('确认注册密码', 'long')
  await screen.findByText('两次输入的密码不一致')
  await fill('确认注册密码', 'long enough')
  await press('完成注册')
  expect(accounts.records.find((account) => account.phone === phone)).toBeUndefined()
  await press(/我已阅读并同意/, 'checkbox')
  await press('完成注册')

  await expect.poll(currentPagePath).toBe('/pkg-auth/welcome/index')
  expect(getCurrentUser()?.nickname).toBe('半山')
  await press(/开始探索/)
  for (const topic of ['诗词书画', '命理易学', '节气民俗', '琴棋雅艺'])
    await press(new RegExp(topic), 'checkbox')
  await screen.findByText('最多选 3 个')
  await press(/节气民俗/, 'checkbox')
  await press(/开启我的国学之旅/)
  await expect.poll(currentPagePath).toBe('/pkg-circle/circles/detail?id=101')
  expect(getCurrentUser()).toMatchObject({
    interestCategories: ['命理易学', '诗词书画'],
    interestGuideCompleted: true,
  })
  await analytics.flushNow()
  const events = trackedBatches.records.flatMap((batch) => batch.events)
  expect(events).toContainEqual(
    expect.objectContaining({ action: 'interests_selected', payload: { themes: ['shici', 'yixue'] } }),
  )
})

test('a code that came without an answer can be entered after the next try', async () => {
  await visit('/pkg-auth/register/index')
  await fill('注册手机号', phone)
  cutRoad('POST /auth/sms/send', 'back')
  await press('获取验证码')
  await screen.findByText(/网络连接失败/)
  await press('获取验证码')
  await fill('注册短信验证码', sentCode(phone, 'register')!)
})

test('whose registration went unanswered is signed in by trying again', async () => {
  await visit('/pkg-auth/register/index')
  await fill('注册手机号', phone)
  await press('获取验证码')
  await screen.findByText(/验证码已发送至/)
  await fill('注册短信验证码', sentCode(phone, 'register')!)
  await press('下一步')
  await fill('昵称', '半山')
  for (const field of ['注册密码', '确认注册密码']) await fill(field, 'long enough')
  await press(/我已阅读并同意/, 'checkbox')
  cutRoad('POST /auth/register/phone', 'back')
  await press('完成注册')
  await screen.findByText(/网络连接失败/)
  await press('完成注册')
  await expect.poll(() => getCurrentUser()?.nickname).toBe('半山')
})

test('only who holds the phone learns that it is registered already, and to sign in', async () => {
  await visit('/pkg-auth/register/index')
  await fill('注册手机号', '13800000001')
  await press('获取验证码')
  await screen.findByText('验证码已发送至 138****0001')
  await fill('注册短信验证码', sentCode('13800000001', 'register')!)
  await press('下一步')
  await fill('昵称', '半山')
  for (const field of ['注册密码', '确认注册密码']) await fill(field, 'long enough')
  await press(/我已阅读并同意/, 'checkbox')
  await press('完成注册')
  await screen.findByText('该手机号已注册，请直接登录')
})

test('back goes through the steps and keeps what was typed, and the code that was sent', async () => {
  await visit('/pkg-auth/register/index')
  await fill('注册手机号', phone)
  await press('获取验证码')
  await fill('注册短信验证码', '123456')
  await press('返回上一步')
  await press('获取验证码')
  await press('下一步')
  await fill('昵称', '半山')
  await press('返回上一步')
  expect(await screen.findByDisplayValue('123456')).toBeTruthy()
  await press('下一步')
  expect(await screen.findByDisplayValue('半山')).toBeTruthy()
})
