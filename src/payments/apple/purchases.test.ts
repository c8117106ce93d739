import { readerId } from '@server/base/accounts'
import { ledger } from '@server/base/ledger'
import { hasRight } from '@server/base/rights'
import { appStore } from '@server/payments/apple/appStore'
import { guests } from '@server/payments/apple/buyers'
import { intents } from '@server/payments/apple/direct'
import { getCoins } from '@server/payments/coins'
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { cutRoad } from '@/testing/cutRoad'
import { openOnIphone } from '@/testing/iphone'
import { signIn } from '@/testing/signIn'

const course = { businessType: 'COURSE', targetId: '1001' } as const
type App = Awaited<ReturnType<typeof openOnIphone>>

beforeEach(() => signIn())

const charges = () => ledger.records.filter(({ scene }) => scene === 'apple_pay').length
const buyerId = () => guests.records[0]?.contextId ?? readerId
const isInQueue = () => appStore.records.charges.some(({ isFinished }) => !isFinished)

async function buyCourse(app: App) {
  const [item] = await app.loadDirectCatalog(course)
  return app.runApplePurchaseExclusive(() => app.purchaseDirect(course, item))
}
const check = (app: App) => app.runApplePurchaseExclusive(() => app.checkPendingDirect(course))

async function buyCoins(app: App) {
  const [pack] = await app.loadCoinProducts()
  return app.rechargeWithApple(pack)
}

describe.each(['account', 'guest'])('an %s buys a course', (buyer) => {
  const place = buyer === 'guest' ? '/guest' : ''
  beforeEach(() => {
    if (buyer === 'guest') localStorage.clear()
  })

  test('once, and cannot buy it twice', async () => {
    const app = await openOnIphone()
    const result = await buyCourse(app)
    expect(result).toMatchObject({ followUpPending: false, accountReference: buyerId() })
    expect(hasRight(buyerId(), 'COURSE', '1001')).toBe(true)
    expect([charges(), isInQueue()]).toEqual([1, false])
    await expect(buyCourse(app)).rejects.toThrow('你已购买此课程，可直接学习')
    const restored = await app.restoreOwnDirect(course)
    expect(restored).toMatchObject({ transactionId: result.transactionId, followUpPending: false })
    expect(charges()).toBe(1)
  })

  test.each([
    [`POST /apple-iap/direct${place}/quote`, 'there'],
    [`POST /apple-iap/direct${place}/quote`, 'back'],
    ['POST /dev/app-store/pay', 'back'],
    [`POST /apple-iap/direct${place}/verify`, 'there'],
    [`POST /apple-iap/direct${place}/verify`, 'back'],
    ['POST /dev/app-store/finish', 'there'],
    ['POST /dev/app-store/finish', 'back'],
  ] as const)('closed when %s is cut on the way %s, it is found again and paid once', async (call, where) => {
    cutRoad(call, where)
    await buyCourse(await openOnIphone()).catch(() => {})
    const app = await openOnIphone()
    if ((await check(app)) === 'NOTHING' && !hasRight(buyerId(), 'COURSE', '1001')) await buyCourse(app)
    expect(hasRight(buyerId(), 'COURSE', '1001')).toBe(true)
    expect([charges(), isInQueue(), app.getAppleIapBlockState().blocked]).toEqual([1, false, false])
  })

  test.each([
    ['the page of another course', (app) => app.checkPendingDirect({ ...course, targetId: '1010' })],
    ['the recharge page', (app) => app.restoreAppleTransactions()],
    ['the start of the app', (app) => app.settleLastPurchase()],
  ] as [string, (app: App) => Promise<unknown>][])(
    'and when the answer is lost, %s settles it, so that something else can be bought',
    async (_place, settle) => {
      cutRoad(`POST /apple-iap/direct${place}/verify`, 'back')
      await expect(buyCourse(await openOnIphone())).rejects.toThrow('网络连接失败')
      const app = await openOnIphone()
      expect(app.getAppleIapBlockState().blocked).toBe(true)
      await settle(app)
      expect([charges(), isInQueue(), app.getAppleIapBlockState().blocked]).toEqual([1, false, false])
    },
  )

  test.each(['there', 'back'] as const)(
    'coins whose credit is cut on the way %s come once',
    async (where) => {
      cutRoad(`POST /apple-iap${place}/verify`, where)
      await expect(buyCoins(await openOnIphone())).rejects.toThrow('网络连接失败')
      const app = await openOnIphone()
      await expect(buyCoins(app)).rejects.toThrow('请先核对未完成交易，不要重复支付')
      expect(await app.restoreAppleTransactions()).toBe(1)
      expect(await app.restoreAppleTransactions()).toBe(0)
      expect(getCoins(buyerId())).toBe(buyer === 'guest' ? 60 : 160)
      expect([charges(), isInQueue(), app.getAppleIapBlockState().blocked]).toEqual([1, false, false])
    },
  )
})

test('without the plugin, what was paid while the app was closed is found in the queue', async () => {
  cutRoad('POST /dev/app-store/pay', 'back')
  await expect(buyCoins(await openOnIphone({ hasPlugin: false }))).rejects.toThrow('请勿重复支付')
  expect(await (await openOnIphone({ hasPlugin: false })).restoreAppleTransactions()).toBe(1)
  expect([getCoins(readerId), charges()]).toEqual([160, 1])

  vi.restoreAllMocks()
  cutRoad('POST /dev/app-store/pay', 'back')
  await expect(buyCourse(await openOnIphone({ hasPlugin: false }))).rejects.toThrow('请勿重复支付')
  expect(await check(await openOnIphone({ hasPlugin: false }))).toMatchObject({ followUpPending: false })
  expect([hasRight(readerId, 'COURSE', '1001'), charges()]).toEqual([true, 2])
})

test('two taps at once pay once', async () => {
  const app = await openOnIphone()
  const [first, second] = await Promise.allSettled([buyCourse(app), buyCourse(app)])
  expect([first.status, second.status].sort()).toEqual(['fulfilled', 'rejected'])
  expect(charges()).toBe(1)
})

test('a full device is charged nothing, and can buy when there is room again', async () => {
  const app = await openOnIphone()
  const write = app.storage.set
  const device = vi.spyOn(app.storage, 'set').mockImplementation((key, value) => {
    if (key === 'apple_iap_pending_v1') throw new DOMException('QuotaExceededError')
    write(key, value)
  })
  await expect(buyCourse(app)).rejects.toThrow('无法保存原购买状态')
  expect([charges(), app.getAppleIapBlockState().blocked]).toEqual([0, true])
  device.mockRestore()
  expect(await check(app)).toBe('NOTHING')
  await buyCourse(app)
  expect(charges()).toBe(1)
})

test('what was cancelled at Apple is reserved once, whatever the price does meanwhile', async () => {
  const app = await openOnIphone()
  appStore.records.outcome = 'USER_CANCELLED'
  await expect(buyCourse(app)).rejects.toThrow('已取消支付')
  expect(app.getAppleIapBlockState().blocked).toBe(false)
  appStore.records.outcome = 'TRANSACTION_RECEIVED'
  const [item] = await app.loadDirectCatalog(course)
  await expect(app.purchaseDirect(course, { ...item, price: 1 })).rejects.toThrow('价格或币种已变化')
  await buyCourse(app)
  expect([intents.records.length, charges()]).toEqual([1, 1])
})

test('somebody signs out while Apple is paid: nothing is lost, and nobody else gets it', async () => {
  const app = await openOnIphone()
  const send = globalThis.fetch
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (address, options) => {
    const answer = await send(address, options)
    if (String(address).endsWith('/pay')) app.clearSession()
    return answer
  })
  await expect(buyCourse(app)).rejects.toThrow('购买账号已变化')
  expect(await check(app)).toBe('NOTHING')
  vi.restoreAllMocks()

  signIn()
  expect(await check(await openOnIphone())).toMatchObject({ accountReference: readerId })
  expect([hasRight(readerId, 'COURSE', '1001'), charges()]).toEqual([true, 1])
})

test('a refund closes the purchase, and the course can be bought again', async () => {
  cutRoad('POST /dev/app-store/finish', 'there')
  await buyCourse(await openOnIphone())
  intents.records[0].status = 'REFUNDED'
  const app = await openOnIphone()
  expect(await check(app)).toBe('REFUNDED')
  expect(app.getAppleIapBlockState().blocked).toBe(false)
})

test('a circle is bought only under the rules that were read', async () => {
  const app = await openOnIphone()
  const circle = { businessType: 'CIRCLE', targetId: '101' } as const
  const [item] = await app.loadDirectCatalog(circle)
  await expect(app.purchaseDirect(circle, item)).rejects.toThrow('请先阅读并确认当前圈规，本次未开始支付')
  await app.purchaseDirect({ ...circle, acknowledgedRuleRevision: item.rules?.revision }, item)
  expect([hasRight(readerId, 'CIRCLE', '101'), charges()]).toEqual([true, 1])
})

test('test purchases stay apart from real ones', async () => {
  const app = await openOnIphone()
  appStore.records.environment = 'Sandbox'
  expect(await buyCoins(app)).toMatchObject({ ledgerScope: 'SANDBOX', followUpPending: false })
  expect([getCoins(readerId), getCoins(`sandbox:${readerId}`)]).toEqual([100, 60])
})
