import { type Account, findSession, needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { addPersonalData } from '@server/base/personalData'
import { readBody } from '@server/base/readBody'
import { keep } from '@server/base/records'
import { useCode } from '@server/base/smsCodes'
import { type Context, Hono } from 'hono'

/** Of those who have one from the start. */
export const firstPaymentPassword = '246810'

const mostTries = 5
const lockTime = 30 * 60_000
const proofLifetime = 5 * 60_000

interface Guarded {
  password: string
  wrongTries: number
  lockedUntil: number
}

const passwords = keep(() => new Map<string, Guarded>())

// A secret goes with the account, and into no export.
addPersonalData('profile', 'paymentSettings', { read: () => [], erase: (id) => passwords.records.delete(id) })

/** For each sign-in that has just given the password: until when that counts. */
const proofs = keep(() => new Map<unknown, number>())

/** Refuses a wrong password, and every password for a while after too many of them. */
export function checkPaymentPassword(c: Context, given: unknown): void {
  const user = needUser(c)
  if (!user.paymentPasswordSet) throw new Refusal('尚未设置支付密码，请先设置')
  const guarded = passwords.records.get(user.id) ?? {
    password: firstPaymentPassword,
    wrongTries: 0,
    lockedUntil: 0,
  }
  passwords.records.set(user.id, guarded)
  if (guarded.lockedUntil <= Date.now()) {
    guarded.wrongTries = given === guarded.password ? 0 : guarded.wrongTries + 1
    if (!guarded.wrongTries) return
    if (guarded.wrongTries < mostTries)
      throw new Refusal(`支付密码错误，还可尝试 ${mostTries - guarded.wrongTries} 次`)
    Object.assign(guarded, { wrongTries: 0, lockedUntil: Date.now() + lockTime })
  }
  const minutes = Math.ceil((guarded.lockedUntil - Date.now()) / 60_000)
  throw new Refusal(`支付密码已锁定，请 ${minutes} 分钟后再试或重置密码`, 403, 403)
}

/** Before money leaves: this sign-in has just given the password, and that counts once. */
export function spendPasswordProof(c: Context): void {
  const session = findSession(c)
  const until = proofs.records.get(session) ?? 0
  proofs.records.delete(session)
  if (until <= Date.now()) throw new Refusal('请先验证支付密码', 403, 403)
}

export const routes = new Hono()

routes.post('/users/me/payment-password/verify', async (c) => {
  checkPaymentPassword(c, (await readBody(c)).password)
  proofs.records.set(findSession(c), Date.now() + proofLifetime)
  return c.json(success())
})

function readNewPassword(given: unknown): string {
  if (typeof given !== 'string' || !/^\d{6}$/.test(given)) throw new Refusal('支付密码须为6位数字')
  return given
}

function storePassword(user: Account, password: string): void {
  passwords.records.set(user.id, { password, wrongTries: 0, lockedUntil: 0 })
  user.paymentPasswordSet = true
}

/** Only a code that went to the account's own number counts, whichever number the page has shown. */
async function setByCode(c: Context, field: string) {
  const user = needUser(c)
  const body = await readBody(c)
  const password = readNewPassword(body[field])
  useCode(user.phone, 'RESET_PAY_PWD', body.smsCode)
  storePassword(user, password)
  return c.json(success())
}

routes.post('/users/me/payment-password', (c) => setByCode(c, 'password'))
routes.post('/users/me/payment-password/reset', (c) => setByCode(c, 'newPassword'))

routes.post('/users/me/payment-password/update', async (c) => {
  const user = needUser(c)
  const { oldPassword, newPassword } = await readBody(c)
  const password = readNewPassword(newPassword)
  checkPaymentPassword(c, oldPassword)
  storePassword(user, password)
  return c.json(success())
})
