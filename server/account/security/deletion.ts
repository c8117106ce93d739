import { type Account, isMember, keepAccount, needUser, removeAccount } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { judgeGuess } from '@server/base/guesses'
import { later } from '@server/base/later'
import { sumLedger } from '@server/base/ledger'
import { notify } from '@server/base/notify'
import { erasePersonalData } from '@server/base/personalData'
import { readBody, readWords } from '@server/base/readBody'
import { countUsableCoupons } from '@server/shop/coupons'
import { Hono } from 'hono'
import { coolingOffTime } from '@/account/security/accountDeletion'
import { countDaysUntil, maskPhone } from '@/core/format'

export const routes = new Hono()

routes.get('/users/delete-account/info', (c) => {
  const user = needUser(c)
  const assets = {
    balance: sumLedger(user.id, 'income'),
    points: sumLedger(user.id, 'point'),
    coupons: countUsableCoupons(user.id),
    memberDays: isMember(user) ? countDaysUntil(user.memberExpire) : 0,
  }
  return c.json(success({ phone: maskPhone(user.phone), assets, expireAt: user.deletion?.expireAt }))
})

function scheduleDeletion(user: Account, reason: string): void {
  const deletion = { reason, expireAt: new Date(Date.now() + coolingOffTime).toISOString() }
  user.deletion = deletion
  notify(user.id, {
    type: 'SYSTEM',
    targetType: 'DELETION',
    title: '账号注销申请已提交',
    content: '7 天后正式注销，在此之前可以随时撤销。如非本人操作，请撤销并修改密码。',
  })
  later(
    `注销账号「${user.nickname}」`,
    () => {
      if (user.deletion !== deletion) return
      erasePersonalData(user.id)
      removeAccount(user.id)
    },
    coolingOffTime,
  )
}

/** Asked again, it keeps its day. */
routes.post('/auth/delete-account', async (c) => {
  const user = needUser(c)
  const { password, reason } = await readBody(c)
  if (!user.password) throw new Refusal('请先设置登录密码，再申请注销')
  judgeGuess(`password ${user.phone}`, password === user.password, new Refusal('登录密码不正确'))
  if (!user.deletion) scheduleDeletion(user, readWords(reason, '注销原因', 200))
  return c.json(success({ expireAt: user.deletion?.expireAt }))
})

routes.post('/auth/delete-account/revoke', (c) => {
  keepAccount(needUser(c))
  return c.json(success())
})
