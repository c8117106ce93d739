import { findAccount, needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { book, type LedgerEntry, listLedger, sumEntries } from '@server/base/ledger'
import { Hono } from 'hono'

/** Coins for a yuan. */
export const coinRate = 10

/** What coins cost. */
export const coinTiers = [
  { amountRmb: 6, amountCoin: 60, bonus: 0 },
  { amountRmb: 30, amountCoin: 300, bonus: 20 },
  { amountRmb: 98, amountCoin: 980, bonus: 100 },
  { amountRmb: 298, amountCoin: 2980, bonus: 400 },
]

export const routes = new Hono()

routes.get('/coin/tiers', (c) => c.json(success(coinTiers)))

routes.get('/coin/balance', (c) => c.json(success({ balance: getCoins(needUser(c).id) })))

/** The oldest first: what everybody who signs up has to begin with. */
export function listCoinEntries(userId: string): LedgerEntry[] {
  const { isGuest, createdAt = '' } = findAccount(userId) ?? {}
  const welcome = {
    id: userId,
    userId,
    amount: 100,
    givenCoin: 100,
    scene: 'signup_reward',
    description: '初到墨灯，见面礼',
    refId: '',
    createdAt,
  }
  return [...(isGuest ? [] : [{ ...welcome, currency: 'coin' as const }]), ...listLedger(userId, 'coin')]
}

/** What a movement of coins was for. The same reference is never booked twice. */
type CoinUse = Partial<Pick<LedgerEntry, 'scene' | 'description' | 'refId' | 'givenCoin'>>

export const getCoins = (userId: string) => sumEntries(listCoinEntries(userId))

/** Of somebody's coins, those that nobody has paid for. They are the first to be spent. */
export const countGivenCoins = (userId: string) =>
  listCoinEntries(userId).reduce(
    (given, { amount, givenCoin = 0 }) => (amount < 0 ? Math.max(0, given + amount) : given + givenCoin),
    0,
  )

export const addCoins = (userId: string, amount: number, use: CoinUse = {}): boolean =>
  book({ userId, currency: 'coin', amount, scene: 'other', description: '', refId: '', ...use })

/**
 * Refuses with the code by which the app offers to buy more. A reference that is known takes no coins, so it must not
 * buy anything either: whoever may be asked twice looks for what they did the first time before they come here.
 *
 * Answers how many of them were given and not paid for. These bring nobody an income, and stay given when they are
 * returned or handed on.
 */
export function spendCoins(userId: string, amount: number, use?: CoinUse): number {
  if (getCoins(userId) < amount) throw new Refusal('国学币余额不足', 302001)
  const givenCoin = Math.min(amount, countGivenCoins(userId))
  if (!addCoins(userId, -amount, use)) throw new Refusal('该请求编号已使用，未扣币', 409, 409)
  return givenCoin
}
