import { describePoints } from '@server/account/points/earning'
import { needUser, readerId } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { toBeijingDate } from '@server/base/beijingTime'
import { cutPage } from '@server/base/cutPage'
import { sowLedger, sumEntries, sumLedger } from '@server/base/ledger'
import { coinRate, coinTiers, getCoins, listCoinEntries } from '@server/payments/coins'
import { Hono } from 'hono'

sowLedger(readerId, 'coin', [
  [47.2, 320, 'coin_recharge', '国学币充值'],
  [46.9, -200, 'question_pay', '向沈砚秋提问'],
  [33.4, -100, 'digital_purchase', '智能体追问包'],
  [15.3, -50, 'question_pay', '向杨望山提问'],
  [13.3, 50, 'question_refund', '提问未答，原路退回'],
  [4.25, 60, 'coin_recharge', '国学币充值'],
  [4.2, -60, 'digital_purchase', '语音时长 10 分钟'],
  [1.1, -20, 'live_gift', '直播心意 · 折扇'],
])

export const routes = new Hono()

routes.get('/users/wallet/balance', (c) => {
  const user = needUser(c)
  return c.json(
    success({
      coin: getCoins(user.id),
      frozen: 0,
      points: describePoints(user).balance,
      totalRecharged: sumLedger(user.id, 'coin', 'coin_recharge'),
      totalSpent: Math.abs(sumEntries(listCoinEntries(user.id).filter(({ amount }) => amount < 0))),
    }),
  )
})

routes.get('/users/wallet/transactions', (c) => {
  const { type, month = '' } = c.req.query()
  let balanceAfter = 0
  const rows = listCoinEntries(needUser(c).id)
    .map(({ id, amount, scene, description, refId, createdAt }) => {
      balanceAfter += amount
      return { id, amountCoin: amount, balanceAfter, scene, description, refId, createdAt }
    })
    .filter(
      ({ amountCoin, createdAt }) =>
        (type !== 'SPEND' || amountCoin < 0) && toBeijingDate(createdAt).startsWith(month),
    )
  const { items: transactions, total } = cutPage(c, rows.reverse())
  return c.json(success({ transactions, total }))
})

routes.get('/users/wallet/recharge-options', (c) => c.json(success(coinTiers)))

routes.get('/users/wallet/recharge-config', (c) => {
  needUser(c)
  return c.json(success({ tiers: coinTiers, coinRate }))
})
