import {
  type Account,
  accounts,
  addAccount,
  describeAccount,
  endSessions,
  findAccount,
  findByPhone,
  type IdentityProvider,
  keepAccount,
  needUser,
  practitionerId,
  providerNames,
  renewSession,
  startSession,
} from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { judgeGuess } from '@server/base/guesses'
import { readBody, readText } from '@server/base/readBody'
import { keep } from '@server/base/records'
import { isPhoneNumber, ownPhoneScenes, sendCode, sentCode, useCode } from '@server/base/smsCodes'
import { findUpload } from '@server/core/uploads'
import { type Context, Hono } from 'hono'
import { listInvitations, recordInvitation } from './invitations'
import { findNicknameFault } from './nickname'

/** One-time codes that sign somebody in on another device. These are there to be tried out. */
const handoffCodes = keep(
  () =>
    new Map([
      ['try-me-once', practitionerId],
      ['try-me-too', practitionerId],
    ]),
)

export const routes = new Hono()

/** The texts of the body; whatever else it holds was not asked for. */
const read = async (c: Context): Promise<Partial<Record<string, string>>> =>
  Object.fromEntries(
    Object.entries(await readBody(c)).filter(
      (field): field is [string, string] => typeof field[1] === 'string',
    ),
  )

function signIn(account: Account) {
  keepAccount(account)
  return success({ ...startSession(account.id), user: describeAccount(account) })
}

async function signUp(c: Context, given: Parameters<typeof addAccount>[0]): Promise<Account> {
  const { referrerCode } = await read(c)
  const account = addAccount(given)
  recordInvitation(account, referrerCode)
  return account
}

/** Whether a number has an account is told only to whoever holds it: by the call that the code is for. */
routes.post('/auth/sms/send', async (c) => {
  const { phone = '', scene = '' } = await read(c)
  if (!isPhoneNumber(phone)) throw new Refusal('手机号格式不正确')
  if (ownPhoneScenes.includes(scene) && needUser(c).phone !== phone)
    throw new Refusal('请使用当前账号绑定的手机号')
  sendCode(phone, scene)
  return c.json(success({ ok: true, message: '验证码已发送' }))
})

/** Plays the phone that gets the message. */
routes.get('/dev/sms/:phone/:scene', (c) =>
  c.json(success(sentCode(c.req.param('phone'), c.req.param('scene')))),
)

routes.post('/auth/login/phone', async (c) => {
  const { phone, password } = await read(c)
  const account = findByPhone(phone)
  judgeGuess(
    `password ${phone}`,
    account?.password && account.password === password,
    new Refusal('账号或密码错误', 401, 401),
  )
  return c.json(signIn(account))
})

routes.post('/auth/login/sms', async (c) => {
  const { phone = '', code } = await read(c)
  useCode(phone, 'login', code)
  return c.json(signIn(findByPhone(phone) ?? (await signUp(c, { phone }))))
})

routes.post('/auth/register/phone', async (c) => {
  const { phone = '', code, password = '', nickname } = await read(c)
  const fault = findNicknameFault(nickname)
  if (fault) throw new Refusal(fault)
  if (password.length < 6) throw new Refusal('密码长度不能少于6位')
  useCode(phone, 'register', code)
  if (findByPhone(phone)) throw new Refusal('该手机号已注册，请直接登录')
  return c.json(signIn(await signUp(c, { phone, password, nickname })))
})

routes.post('/auth/reset-password', async (c) => {
  const { phone, code, password = '' } = await read(c)
  if (password.length < 6) throw new Refusal('密码长度不能少于6位')
  useCode(phone, 'reset', code)
  const account = findByPhone(phone)
  if (!account) throw new Refusal('该手机号尚未注册')
  account.password = password
  endSessions(account.id)
  return c.json(success())
})

const withIdentity = (provider: IdentityProvider, identity: string) =>
  accounts.records.find((account) => account.identities[provider] === identity)

/** The stand-in takes what a provider hands out for the name that the person has there. */
async function signInWith(
  c: Context,
  provider: IdentityProvider,
  identity = '',
  mayCreate = true,
  nickname = '',
) {
  if (!identity) throw new Refusal(`${providerNames[provider]}授权已失效，请重试`, 401, 401)
  const account = withIdentity(provider, identity)
  if (account) return signIn(account)
  if (!mayCreate) throw new Refusal(`该${providerNames[provider]}账号尚未关联，请先验证手机号`)
  return signIn(
    await signUp(c, {
      phone: '',
      identities: { [provider]: identity },
      ...(!findNicknameFault(nickname) && { nickname }),
    }),
  )
}

routes.post('/auth/login/wechat', async (c) => {
  const { code } = await read(c)
  const { createIfMissing } = await readBody(c)
  return c.json(await signInWith(c, 'wechat', code, createIfMissing === true))
})

routes.post('/auth/login/qq', async (c) => {
  const { accessToken } = await read(c)
  const { createIfMissing } = await readBody(c)
  return c.json(await signInWith(c, 'qq', accessToken, createIfMissing === true))
})

routes.post('/auth/login/apple', async (c) => {
  const { identityToken, familyName = '', givenName = '' } = await read(c)
  return c.json(await signInWith(c, 'apple', identityToken, true, familyName + givenName))
})

routes.post('/auth/login/mini-phone', async (c) => {
  const { wxCode } = await read(c)
  return c.json(await signInWith(c, 'wechat', wxCode))
})

/** Called by the carrier's cloud function, which knows the phone by its token. */
routes.post('/auth/login/carrier', async (c) => {
  const { access_token: phone = '' } = await read(c)
  if (!isPhoneNumber(phone)) throw new Refusal('本机号码认证失败')
  return c.json(signIn(findByPhone(phone) ?? (await signUp(c, { phone }))))
})

for (const path of ['/auth/login/qq', '/auth/bind/qq', '/auth/bind/apple'])
  routes.get(`${path}/availability`, (c) => c.json(success({ available: true })))

function bind(c: Context, provider: IdentityProvider, identity = '', expectedUserId?: string) {
  const user = needUser(c)
  if (expectedUserId && expectedUserId !== user.id)
    throw new Refusal('登录账号已变化，请重新发起绑定', 409, 409)
  const owner = withIdentity(provider, identity)
  if (!identity) throw new Refusal(`${providerNames[provider]}授权已失效，请重试`)
  if (owner && owner !== user) throw new Refusal(`该${providerNames[provider]}账号已关联其他账号`, 409, 409)
  user.identities[provider] = identity
  return c.json(success({ bound: true }))
}

routes.post('/auth/bind/wechat', async (c) => {
  const { code, expectedUserId } = await read(c)
  return bind(c, 'wechat', code, expectedUserId)
})

routes.post('/auth/bind/qq', async (c) => {
  const { accessToken, expectedUserId } = await read(c)
  return bind(c, 'qq', accessToken, expectedUserId)
})

routes.post('/auth/bind/apple', async (c) => {
  const { authorizationCode, expectedUserId } = await read(c)
  return bind(c, 'apple', authorizationCode, expectedUserId)
})

routes.post('/auth/refresh', async (c) => c.json(success(renewSession((await read(c)).refreshToken))))

routes.post('/auth/handoff/exchange', async (c) => {
  const { code = '' } = await read(c)
  const account = findAccount(handoffCodes.records.get(code) ?? '')
  if (!account) throw new Refusal('登录链接已失效', 401, 401)
  handoffCodes.records.delete(code)
  return c.json(signIn(account))
})

routes.get('/auth/invitations', (c) => {
  const { items, ...pagination } = cutPage(c, listInvitations(needUser(c).id))
  return c.json({ ...success(items), pagination })
})

routes.get('/auth/me', (c) => {
  const user = needUser(c)
  return c.json(success({ ...describeAccount(user), wechatOpenId: user.identities.wechat }))
})

const isText = (value: unknown) => typeof value === 'string' && value.length <= 500

/** What people may change about themselves, and what it must be. */
const ownFields: Partial<Record<string, (value: unknown) => boolean>> = {
  nickname: isText,
  avatar: (value) => value === '' || Boolean(findUpload(readText(value))?.type.startsWith('image/')),
  bio: (value) => typeof value === 'string' && value.length <= 200,
  gender: isText,
  birthday: isText,
  interestCategories: (value) => Array.isArray(value) && value.length <= 20 && value.every(isText),
  interestGuideCompleted: (value) => typeof value === 'boolean',
}

routes.put('/users/profile', async (c) => {
  const user = needUser(c)
  const own: Record<string, unknown> = { ...user }
  const changes = Object.entries(await readBody(c)).filter(
    ([field, value]) => Object.hasOwn(ownFields, field) && value !== own[field],
  )
  if (!changes.every(([field, value]) => ownFields[field]!(value))) throw new Refusal('资料格式不正确')
  const changed = Object.fromEntries(changes)
  const fault = 'nickname' in changed && findNicknameFault(changed.nickname, user.id)
  if (fault) throw new Refusal(fault)
  Object.assign(user, changed)
  return c.json(success(describeAccount(user)))
})
