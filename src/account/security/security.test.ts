import { addAccount, findAccount, memberId, readerId } from '@server/base/accounts'
import { sentCode } from '@server/base/smsCodes'
import { screen } from '@testing-library/dom'
import { expect, onTestFinished, test, vi } from 'vitest'
import { toAccountProfile } from '@/account/profile/account'
import { currentPagePath } from '@/core/navigation/navigation'
import { suspendSession } from '@/core/session/session'
import { setSignInProviders } from '@/platform/signInProviders'
import { storage } from '@/platform/storage'
import { cutRoad } from '@/testing/cutRoad'
import { fill, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'
import { describeExport } from './dataExport'
import { clearLocalCache } from './localCache'
import { findPasswordFault, rateLoginPassword } from './loginPassword'
import { describeSecurity, getSecurityScore, toSecurityOverview } from './securityOverview'

test.each([
  ['Abcdef1', '密码长度至少 8 位', '较弱'],
  ['ABCDEF1!', '需包含大小写字母和数字', '强'],
  ['Current123', '新密码不能与当前密码相同', '中'],
  ['Abcdefg1', undefined, '中'],
  ['Abcdefghij1!', undefined, '极强'],
])('the new password %s: %s, %s', (password, fault, strength) => {
  expect([findPasswordFault(password, 'Current123'), rateLoginPassword(password).text]).toEqual([
    fault,
    strength,
  ])
})

test.each([
  [{}, 20, '安全级别：偏低，建议绑定手机号'],
  [{ phone: '13800000001' }, 40, '安全级别：偏低，建议完善实名认证'],
  [{ phone: '13800000001', identityVerified: true }, 60, '安全级别：良好，建议设置支付密码'],
])('%j scores %i: %s', (account, score, advice) => {
  const overview = toSecurityOverview(toAccountProfile(account), 1)
  expect([getSecurityScore(overview), describeSecurity(overview)]).toEqual([score, advice])
})

test('an export is named by the time of the device, and counts what can be counted', () => {
  const exportedAt = new Date(2026, 1, 3, 9, 5, 7).toISOString()
  expect(describeExport({ exportedAt, summary: { profile: 1, posts: '12', notes: null } })).toEqual({
    fileName: '墨灯国学-个人数据-20260203-090507.json',
    line: '2026年2月3日 09:05 · 共 13 条记录',
  })
})

test('clearing the cache spares the session, work, settings and every journal', async () => {
  await visit('/about')
  const spared = [
    ...['userInfo', 'draft:post', 'vexo:bazi-history', 'aside:7:draft:post', 'app:automatic-update:enabled'],
    ...['coin-digital-pending-v1:7', 'coin-digital-pending-v2:7', 'shop_checkout_request_keys_v2:7'],
  ]
  for (const key of [...spared, 'feed:home:cache', 'unnamed']) storage.set(key, {})
  expect(clearLocalCache()).toBeGreaterThan(0)
  expect(storage.keys().sort()).toEqual(spared.sort())
})

test('what a provider hands out after the account has changed is linked to nobody', async () => {
  const requestAccessToken = async () => {
    suspendSession()
    signIn(memberId)
    return 'a-token-of-some-length'
  }
  setSignInProviders({ qq: { requestAccessToken } })
  onTestFinished(() => setSignInProviders({}))
  signIn()
  await visit('/mine/bind-accounts')
  ;(await screen.findByRole('button', { name: '绑定QQ' })).click()

  await screen.findByText('登录账号已变化，请重新发起操作')
  await screen.findByRole('button', { name: '绑定QQ' })
  expect([readerId, memberId].map((id) => findAccount(id)?.identities)).toEqual([{}, {}])
})

test('a link to QQ whose answer was lost is shown, and so is its end', async () => {
  setSignInProviders({ qq: { requestAccessToken: async () => 'a-token-of-some-length' } })
  onTestFinished(() => setSignInProviders({}))
  signIn()
  await visit('/mine/bind-accounts')
  cutRoad('POST /auth/bind/qq', 'back')
  await press('绑定QQ')
  await screen.findByText('QQ 已绑定，可用于登录当前账号')

  await press('解绑QQ')
  cutRoad(`DELETE /users/bound-accounts/qq?expectedUserId=${readerId}`, 'back')
  await press('确认解绑')
  await screen.findByText('QQ已解绑')
})

test('who came by QQ binds a phone number on the way to a payment password', async () => {
  const phone = '13911112222'
  const { id } = addAccount({ phone: '', identities: { qq: 'q' } })
  signIn(id)
  await visit('/mine/payment-password')
  await press('去绑定')
  await fill('新手机号', phone)
  await press('获取验证码')
  await expect.poll(() => sentCode(phone, 'change-phone-new')).toBeTruthy()
  await fill('短信验证码', sentCode(phone, 'change-phone-new')!)
  await press('确认绑定')
  await screen.findByText('绑定成功')
  await press('返回')
  await screen.findByText('通过手机验证码设置支付密码')
  expect(await screen.findByDisplayValue(phone)).toBeTruthy()
})

test('who came by QQ is led to bind a phone number before a password is set by code', async () => {
  signIn(addAccount({ phone: '', identities: { qq: 'q' } }).id)
  await visit('/mine/change-password')
  await press('没有密码或忘记了？用验证码设置')
  await press('去绑定')
  await expect.poll(currentPagePath).toBe('/pkg-mine/change-phone/index')
})

test('a clipboard that refuses is not reported as a finished export', async () => {
  for (const way of ['write', 'writeText'] as const)
    vi.spyOn(navigator.clipboard, way).mockRejectedValue(new Error('no'))
  onTestFinished(() => void vi.restoreAllMocks())
  signIn()
  await visit('/mine/data-export')
  ;(await screen.findByRole('button', { name: '生成并下载' })).click()

  await screen.findByText('复制数据失败')
  expect(screen.queryByText('数据内容已复制')).toBeNull()
})
