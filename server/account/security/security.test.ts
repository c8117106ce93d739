import { app } from '@server/app'
import {
  accounts,
  addAccount,
  findAccount,
  memberId,
  practitionerId,
  readerId,
  startSession,
} from '@server/base/accounts'
import { listNotifications } from '@server/base/notify'
import { dataCategories, erasePersonalData } from '@server/base/personalData'
import { sentCode } from '@server/base/smsCodes'
import { callAs } from '@server/testing/callAs'
import { clients, listClients, serveLogs } from '@server/workspace/clients/clients'
import { afterEach, expect, test, vi } from 'vitest'

const ownPhone = '13800000001'
const freePhone = '13911112222'
const asReader = (call: string, body?: object) => callAs(readerId, call, body)
const signIn = (phone: string, password = 'modeng123') =>
  callAs(undefined, 'POST /auth/login/phone', { phone, password })
const pass = (minutes: number) => vi.setSystemTime(Date.now() + minutes * 60_000)
const day = 24 * 60

async function getCode(phone: string, scene: string, userId = readerId) {
  pass(1) // between two messages to one number
  await callAs(userId, 'POST /auth/sms/send', { phone, scene })
  return sentCode(phone, scene)
}

afterEach(() => void vi.useRealTimers())

test('a new password needs the old one and some strength, and ends every sign-in', async () => {
  const headers = { Authorization: `Bearer ${startSession(readerId).accessToken}` }
  const otherDevice = async () => (await app.request('/api/v1/auth/me', { headers })).status
  const change = (oldPassword: string, newPassword: string) =>
    asReader('PUT /auth/password', { oldPassword, newPassword })

  expect((await change('', 'Modeng2026')).message).toBe('当前密码不正确')
  expect((await change('modeng123', 'modeng2026')).message).toBe('需包含大小写字母和数字')
  expect(await otherDevice()).toBe(200)

  await change('modeng123', 'Modeng2026')
  expect(await otherDevice()).toBe(401)
  expect([(await signIn(ownPhone)).code, (await signIn(ownPhone, 'Modeng2026')).code]).toEqual([401, 200])
})

test('a first password is set by a code, never by the sign-in alone', async () => {
  const { id, phone } = addAccount({ phone: freePhone })
  const newPassword = 'Modeng2026'
  expect((await callAs(id, 'PUT /auth/password', { oldPassword: '', newPassword })).code).toBe(400)
  const code = await getCode(phone, 'reset')
  await callAs(undefined, 'POST /auth/reset-password', { phone, code, password: newPassword })
  expect((await signIn(phone, newPassword)).code).toBe(200)
})

test('a refused change of phone spends neither code', async () => {
  const oldCode = await getCode(ownPhone, 'change-phone-old')
  const newCode = await getCode(freePhone, 'change-phone-new')
  const change = (slip = {}) =>
    asReader('PUT /auth/phone', { oldCode, newPhone: freePhone, newCode, ...slip })

  for (const slip of [
    { oldCode: 'x' },
    { newCode: 'x' },
    { newPhone: '13800000002' },
    { newPhone: '13911113333' },
  ]) {
    expect((await change(slip)).code).not.toBe(200)
    expect(findAccount(readerId)?.phone).toBe(ownPhone)
  }
  await change()
  expect([(await signIn(ownPhone)).code, (await signIn(freePhone)).code]).toEqual([401, 200])
})

test('the payment password is set only by a fresh code for this purpose, sent to the own number', async () => {
  const set = async (smsCode?: string) =>
    (await asReader('POST /users/me/payment-password', { password: '135790', smsCode })).code

  expect(await getCode(freePhone, 'RESET_PAY_PWD')).toBeUndefined()
  expect(await set(await getCode('13800000005', 'RESET_PAY_PWD', memberId))).toBe(400)
  expect(await set(await getCode(ownPhone, 'login'))).toBe(400)
  const stale = await getCode(ownPhone, 'RESET_PAY_PWD')
  pass(6)
  expect(await set(stale)).toBe(400)

  expect(await set(await getCode(ownPhone, 'RESET_PAY_PWD'))).toBe(200)
  expect((await asReader('POST /users/me/payment-password/verify', { password: '135790' })).code).toBe(200)
})

test('guessing by the change of the payment password locks it too, and a reset opens it', async () => {
  const call = (step: string, body: object) =>
    callAs(practitionerId, `POST /users/me/payment-password/${step}`, body)
  for (let tries = 0; tries < 5; tries++)
    await call('update', { oldPassword: '000000', newPassword: '135790' })
  expect((await call('verify', { password: '246810' })).message).toContain('已锁定')

  await call('reset', {
    newPassword: '135790',
    smsCode: await getCode('13800000002', 'RESET_PAY_PWD', practitionerId),
  })
  expect((await call('verify', { password: '135790' })).code).toBe(200)
})

test('the last way in stays linked, and so does that of an account which was not meant', async () => {
  const { id, identities } = addAccount({ phone: '', identities: { wechat: 'w', qq: 'q' } })
  expect((await callAs(id, `DELETE /users/bound-accounts/qq?expectedUserId=${readerId}`)).code).toBe(409)
  await callAs(id, 'DELETE /users/bound-accounts/qq')
  expect((await callAs(id, 'DELETE /users/bound-accounts/wechat')).message).toBe('不能解绑最后一种登录方式')
  expect(identities).toEqual({ wechat: 'w' })
})

test('a block keeps the other from answering, and a switch that is off keeps its news away', async () => {
  const article = { targetType: 'ARTICLE', targetId: '2001' }
  const { data: own } = await asReader('POST /comment', { ...article, content: '受教了' })
  const reply = () => callAs(memberId, 'POST /comment', { ...article, content: '同感', parentId: own.id })

  await asReader(`POST /users/${memberId}/block`)
  expect((await reply()).code).toBe(403)

  await asReader(`DELETE /users/${memberId}/block`)
  await asReader('PUT /users/notify-settings', { key: 'comment', value: false })
  expect((await reply()).code).toBe(200)
  expect(listNotifications(readerId).map(({ content }) => content)).not.toContain('同感')
})

test('the export holds what the person has just made, and neither secrets nor records of others', async () => {
  const article = { targetType: 'ARTICLE', targetId: '2001' }
  const { data: own } = await asReader('POST /comment', { ...article, content: '我自己的话' })
  await callAs(memberId, 'POST /comment', { ...article, content: '别人的话', parentId: own.id })
  findAccount(readerId)!.identities.wechat = 'secret-identity'

  const { data } = await asReader('POST /users/me/data-export', { types: dataCategories })
  const text = JSON.stringify(data)
  expect(text).toContain('我自己的话')
  expect(text).not.toMatch(/别人的话|modeng123|secret-identity|13800000005/)
  expect(new Set(text.match(/(?<="(?:userId|authorId)":")[^"]+/g))).toEqual(new Set([readerId]))
  for (const category of ['orders', 'learning', 'notes', 'follows'])
    expect(data.summary[category]).toBeGreaterThan(0)

  const { data: part } = await asReader('POST /users/me/data-export', { types: ['notes'] })
  expect(Object.keys(part.data)).toEqual(['notes'])
})

test('an export holds neither other people nor their replies', async () => {
  for (const owner of accounts.records.slice(0, 8)) {
    const { data } = await callAs(owner.id, 'POST /users/me/data-export', { types: dataCategories })
    // Whom one follows or blocks is one's own, and so is the platform's answer to one's feedback.
    const text = JSON.stringify(data, (name, value) =>
      /^(follows|blocks|feedback)$/.test(name) && Array.isArray(value) ? undefined : value,
    )
    const others = accounts.records.filter((one) => one !== owner)
    expect(others.filter(({ id }) => text.includes(id))).toEqual([])
    expect(text).not.toMatch(/"(reply|feedback|rejectReason)":|回复了你|赞了你|关注了你/)
  }
})

test("a practitioner's clients are in no export, and go with the account", async () => {
  const told = listClients(practitionerId).flatMap(({ phone, birth, notes }) => [phone, birth, notes])
  const { data } = await callAs(practitionerId, 'POST /users/me/data-export', { types: dataCategories })
  const text = JSON.stringify(data)
  expect(told.filter((fact) => fact && text.includes(fact))).toEqual([])

  erasePersonalData(practitionerId)
  expect(
    [...clients.records, ...serveLogs.records].filter(({ userId }) => userId === practitionerId),
  ).toEqual([])
})

const askForDeletion = (userId = readerId, password = 'modeng123') =>
  callAs(userId, 'POST /auth/delete-account', { password, reason: '通知太多' })

test.each([
  ['signing in again', () => signIn(ownPhone)],
  ['revoking', () => asReader('POST /auth/delete-account/revoke')],
])('%s saves the account, and a later request gets seven days of its own', async (_, save) => {
  await askForDeletion()
  pass(6 * day)
  await save()
  await askForDeletion()
  pass(2 * day)
  expect((await asReader('GET /auth/me')).code).toBe(200)
})

test('after seven days the account is gone with what it wrote, and its circle still opens', async () => {
  expect((await askForDeletion(practitionerId, 'wrong-one')).message).toBe('登录密码不正确')
  await askForDeletion(practitionerId)
  pass(7 * day)

  expect((await signIn('13800000002')).code).toBe(401)
  expect(JSON.stringify(await asReader('GET /articles'))).not.toContain(practitionerId)
  for (const call of ['GET /circles/101', 'GET /circles', 'GET /courses'])
    expect((await asReader(call)).code).toBe(200)
})

test('a deleted account frees its device, and the others of its reading group read on', async () => {
  await askForDeletion()
  pass(7 * day)

  expect((await callAs(memberId, 'POST /voice/devices/bind', { bindCode: 'YZ-2026-7K4M' })).code).toBe(200)
  const { data } = await callAs(memberId, 'GET /shared-reading/groups/4602')
  expect(data.memberCount).toBe(3)
})
