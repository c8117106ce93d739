import { findAccount, readerId } from '@server/base/accounts'
import { sentCode } from '@server/base/smsCodes'
import { screen } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { currentPagePath } from '@/core/navigation/navigation'
import { getCurrentUser } from '@/core/session/session'
import { cutRoad } from '@/testing/cutRoad'
import { fill, press } from '@/testing/fill'
import { visit } from '@/testing/visit'

test('a forgotten password is replaced, a wrong code corrected on the way', async () => {
  await visit('/pkg-auth/forgot-password/index')
  await fill('找回密码手机号', '1380000')
  await press('获取验证码')
  await screen.findByText('请输入正确的手机号')
  await fill('找回密码手机号', '13800000001')
  expect(screen.queryByRole('alert')).toBeNull()
  await press('获取验证码')
  await screen.findByRole('button', { name: /秒后可重新获取验证码/ })
  const code = sentCode('13800000001', 'reset')!
  await fill('短信验证码', code === '000000' ? '000001' : '000000')
  await press('下一步')

  await fill('新密码', 'Modeng2024!')
  expect((await screen.findByRole('meter', { name: '密码强度' })).textContent).toBe('强')
  await fill('确认新密码', 'Modeng2024!')
  await press('确认设置')
  await screen.findByText('验证码错误或已过期')

  await press('返回上一步')
  await fill('短信验证码', code)
  await press('下一步')
  await press('确认设置')
  await screen.findByText('密码重置成功')
  expect(findAccount(readerId)?.password).toBe('Modeng2024!')
  await press('去登录')
  await expect.poll(currentPagePath).toBe('/pkg-auth/login/index')
})

test('whose new password was set without an answer is signed in by trying again', async () => {
  await visit('/pkg-auth/forgot-password/index')
  await fill('找回密码手机号', '13800000001')
  await press('获取验证码')
  await screen.findByRole('button', { name: /秒后可重新获取验证码/ })
  await fill('短信验证码', sentCode('13800000001', 'reset')!)
  await press('下一步')
  for (const field of ['新密码', '确认新密码']) await fill(field, 'Modeng2024!')
  cutRoad('POST /auth/reset-password', 'back')
  await press('确认设置')
  await screen.findByText(/网络连接失败/)
  await press('确认设置')
  await expect.poll(() => getCurrentUser()?.id).toBe(readerId)
})
