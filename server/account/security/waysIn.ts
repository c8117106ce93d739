import {
  countSessions,
  endSessions,
  findByPhone,
  type IdentityProvider,
  needUser,
  providerNames,
} from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { judgeGuess } from '@server/base/guesses'
import { notify } from '@server/base/notify'
import { readBody, readText } from '@server/base/readBody'
import { checkCode, useCode } from '@server/base/smsCodes'
import { Hono } from 'hono'
import { findPasswordFault } from '@/account/security/loginPassword'
import { maskPhone } from '@/core/format'

/** How somebody gets into their account: password, phone and linked providers. */
export const routes = new Hono()

routes.get('/auth/devices', (c) => {
  const length = countSessions(needUser(c).id)
  return c.json(success(Array.from({ length }, (_, place) => ({ id: String(place + 1) }))))
})

routes.put('/auth/password', async (c) => {
  const user = needUser(c)
  const { oldPassword, newPassword } = await readBody(c)
  // Who holds only a token must not make the account theirs.
  if (!user.password) throw new Refusal('还没有登录密码，请用验证码设置')
  judgeGuess(`password ${user.phone}`, oldPassword === user.password, new Refusal('当前密码不正确'))
  const password = typeof newPassword === 'string' ? newPassword : ''
  const fault = findPasswordFault(password, user.password)
  if (fault) throw new Refusal(fault)
  user.password = password
  endSessions(user.id)
  notify(user.id, {
    type: 'SYSTEM',
    title: '登录密码已修改',
    content: '所有设备均已退出登录。如非本人操作，请立即用验证码重设密码。',
  })
  return c.json(success())
})

routes.put('/auth/phone', async (c) => {
  const user = needUser(c)
  const body = await readBody(c)
  const newPhone = readText(body.newPhone)
  // All is checked before a code is spent, so that one slip does not cost the other code.
  if (newPhone === user.phone) throw new Refusal('该手机号已是当前绑定的手机号')
  if (user.phone)
    checkCode(user.phone, 'change-phone-old', body.oldCode, '原手机号的验证码错误或已过期，请返回上一步')
  checkCode(newPhone, 'change-phone-new', body.newCode)
  if (findByPhone(newPhone)) throw new Refusal('该手机号已绑定其他账号', 409, 409)
  useCode(newPhone, 'change-phone-new', body.newCode)
  if (user.phone) useCode(user.phone, 'change-phone-old', body.oldCode)
  user.phone = newPhone
  notify(user.id, {
    type: 'SYSTEM',
    title: '手机号已更换',
    content: `今后请用 ${maskPhone(newPhone)} 登录。`,
  })
  return c.json(success())
})

const providerColors: Record<IdentityProvider, string> = {
  wechat: '#07c160',
  qq: '#12b7f5',
  apple: '#2c2c2c',
}
const providers = Object.keys(providerNames) as IdentityProvider[]

routes.get('/users/bound-accounts', (c) => {
  const { identities } = needUser(c)
  const describe = (provider: IdentityProvider) => ({
    provider,
    name: providerNames[provider],
    color: providerColors[provider],
    isBound: Boolean(identities[provider]),
    accountInfo: '',
  })
  return c.json(success(providers.map(describe)))
})

routes.delete('/users/bound-accounts/:provider', (c) => {
  const user = needUser(c)
  if ((c.req.query('expectedUserId') ?? user.id) !== user.id)
    throw new Refusal('登录账号已变化，请重新发起操作', 409, 409)
  const provider = providers.find((one) => one === c.req.param('provider'))
  if (!provider) throw new Refusal('不支持该登录方式', 404, 404)
  const hasOtherWay = user.phone || providers.some((one) => one !== provider && user.identities[one])
  if (!hasOtherWay) throw new Refusal('不能解绑最后一种登录方式')
  delete user.identities[provider]
  return c.json(success())
})
