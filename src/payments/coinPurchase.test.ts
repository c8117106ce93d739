import { readerId } from '@server/base/accounts'
import { findRights } from '@server/base/rights'
import { addCoins, getCoins } from '@server/payments/coins'
import { digitalOrders, priceRevision } from '@server/payments/digitalCoins'
import { beforeEach, expect, test, vi } from 'vitest'
import { showRechargePrompt } from '@/core/purchaseIdentity/recharge'
import { clearSession } from '@/core/session/session'
import { confirm } from '@/platform/dialogs'
import { storage } from '@/platform/storage'
import { cutRoad } from '@/testing/cutRoad'
import { signIn } from '@/testing/signIn'
import { describeOffer, listPendingCoinPurchases, purchaseWithCoins } from './coinPurchase'

vi.mock('@/platform/dialogs')
vi.mock('@/core/purchaseIdentity/recharge')

const questions = { kind: 'BOT_COUNT', resourceId: '7' } as const
const journal = () => Object.keys(localStorage).filter((key) => key.startsWith('coin-digital-pending'))
const spent = () => 600 - getCoins(readerId)

beforeEach(() => {
  clearSession()
  signIn()
  addCoins(readerId, 500)
  vi.mocked(confirm).mockReset().mockResolvedValue(true)
})

test('two taps ask once and charge once', async () => {
  const [one, other] = await Promise.all([purchaseWithCoins(questions), purchaseWithCoins(questions)])
  expect(one).toBe(other)
  expect(confirm).toHaveBeenCalledExactlyOnceWith({
    title: '确认支付50国学币',
    message: '10次；购买成功起一年内使用。仅本场景使用，售后请联系客服。',
  })
  expect(spent()).toBe(50)
  expect(findRights(readerId, 'BOT_COUNT', '7')).toMatchObject([{ quantity: 10 }])
  expect(journal()).toEqual([])
})

test.each([
  ['back', 50, 'COMPLETED'],
  ['there', 0, '原请求未提交'],
] as const)(
  'cut on the way %s, the next tap settles it and buys nothing new',
  async (where, coins, outcome) => {
    cutRoad('POST /coin/digital/purchase', where)
    await expect(purchaseWithCoins(questions)).rejects.toThrow('网络连接失败')
    expect(listPendingCoinPurchases()).toEqual([questions])

    const next = await purchaseWithCoins(questions).catch(({ message }) => ({ status: message }))
    expect(next?.status).toContain(outcome)
    expect(spent()).toBe(coins)
    expect(confirm).toHaveBeenCalledOnce()
    expect(journal()).toEqual([])
  },
)

test('what the server has not settled blocks the next purchase', async () => {
  cutRoad('POST /coin/digital/purchase', 'back')
  await purchaseWithCoins(questions).catch(() => {})
  digitalOrders.records[0].status = 'PROCESSING'
  await expect(purchaseWithCoins(questions)).rejects.toThrow('原购买仍待核对，未重复提交')
  expect(journal()).toHaveLength(1)
})

test('a full device sends nothing', async () => {
  vi.spyOn(storage, 'set').mockImplementation(() => {
    throw new DOMException('QuotaExceededError')
  })
  await expect(purchaseWithCoins(questions)).rejects.toThrow('未能保留原购买编号，未新增购买')
  expect(digitalOrders.records).toEqual([])
})

test('declined, too dear and at an old price: nothing is charged', async () => {
  vi.mocked(confirm).mockResolvedValueOnce(false)
  expect(await purchaseWithCoins(questions)).toBeUndefined()

  vi.mocked(confirm).mockImplementationOnce(async () => {
    priceRevision.records.revision = 'r2'
    return true
  })
  await expect(purchaseWithCoins(questions)).rejects.toThrow('价格已更新')

  addCoins(readerId, -580)
  await expect(purchaseWithCoins(questions)).rejects.toThrow('余额不足，请充值后返回并重新确认；未购买')
  expect(showRechargePrompt).toHaveBeenCalledOnce()
  expect([getCoins(readerId), journal()]).toEqual([20, []])
})

test('somebody else signs in while the price is shown: neither pays', async () => {
  vi.mocked(confirm).mockImplementationOnce(async () => {
    clearSession()
    return true
  })
  await expect(purchaseWithCoins(questions)).rejects.toThrow('购买身份已变化，未提交')
  expect(spent()).toBe(0)
})

test('a journal of an older version is taken over and settled; a broken one stops everything', async () => {
  const old = `coin-digital-pending-v1:PRODUCTION:0:${readerId}:${JSON.stringify(questions)}`
  localStorage.setItem(old, JSON.stringify({ requestId: 'cd-old', revision: 'r0' }))
  expect(listPendingCoinPurchases()).toEqual([questions])
  await expect(purchaseWithCoins(questions, true)).rejects.toThrow('原请求未提交')
  expect(journal()).toEqual([])

  localStorage.setItem(old.replace('v1', 'v2').replace(':0:', ':'), '{"requests":[{}]}')
  expect(listPendingCoinPurchases).toThrow('请保留应用数据，勿重复购买')
})

test('minutes say how many are a gift', () => {
  const entitlement = { kind: 'VOICE_MINUTES', baseMinutes: 30, bonusMinutes: 10, days: 30 } as const
  const quote = { canPurchase: true, balance: 0, amountCoin: 1, revision: '', entitlement }
  expect(describeOffer(quote)).toMatch(/^40分钟，其中包含赠送10分钟；有效30天。/)
})
