import { refuseNext } from '@server/app'
import { accounts, expireAccessTokens, findAccount, readerId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { hasRight } from '@server/base/rights'
import { getCoins } from '@server/payments/coins'
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { clearSession } from '@/core/session/session'
import { loadCoinProducts, rechargeWithApple } from '@/payments/apple/coinRecharge'
import { loadDirectCatalog } from '@/payments/apple/directClient'
import { purchaseDirect } from '@/payments/apple/directPurchase'
import { beginPendingPurchase, discardPendingPurchase } from '@/payments/apple/journal'
import { fakeSignInProviders } from '@/platform/fakeSignInProviders'
import { connectAppStore, createFakeAppleProvider } from '@/platform/native/fakeApplePurchases'
import { setPaymentProviders } from '@/platform/payments'
import { getSignInProviders, setSignInProviders } from '@/platform/signInProviders'
import { storage } from '@/platform/storage'
import { setPlatform } from '@/platform/system'
import { cutRoad } from '@/testing/cutRoad'
import { signIn } from '@/testing/signIn'
import {
  confirmAccountLink,
  getGuestLinkSource,
  isLinkCompleted,
  isLinkPending,
  previewAccountLink,
  queryLinkStatus,
} from './accountLink'
import { bindGuestAppleLogin, fetchGuestAppleBinding, hasAppleBindingPending } from './appleBinding'

let guestId = ''

/** Somebody without an account has bought 60 coins and a course. */
beforeEach(async () => {
  clearSession()
  setPlatform('ios')
  setPaymentProviders([createFakeAppleProvider(connectAppStore())])
  setSignInProviders(fakeSignInProviders)
  await rechargeWithApple((await loadCoinProducts())[0])
  const course = { businessType: 'COURSE', targetId: '1001' } as const
  await purchaseDirect(course, (await loadDirectCatalog(course))[0])
  guestId = getGuestLinkSource()!.sourceReference
})

describe('moving to an account', () => {
  beforeEach(() => signIn())

  const expectMoved = () => {
    expect([getCoins(guestId), getCoins(readerId)]).toEqual([0, 160])
    expect(hasRight(readerId, 'COURSE', '1001')).toBe(true)
    expect(isLinkPending(guestId)).toBe(false)
  }

  test('all that was bought moves once, after the person has agreed to the summary', async () => {
    const preview = await previewAccountLink(guestId)
    expect(preview).toMatchObject({
      balanceCoin: 60,
      canConfirm: true,
      entitlements: [{ resourceId: '1001' }],
    })
    await expect(confirmAccountLink(preview, false)).rejects.toThrow('请先核对服务端摘要并明确勾选同意')
    await expect(confirmAccountLink({ ...preview }, true)).rejects.toThrow('请先核对服务端摘要')
    const [one, other] = await Promise.all([
      confirmAccountLink(preview, true),
      confirmAccountLink(preview, true),
    ])
    expect([one, one.transferredCoin]).toEqual([other, 60])
    expectMoved()
  })

  test.each([
    ['back', 'COMPLETED'],
    ['there', 'NOT_LINKED'],
  ] as const)('a confirmation that is lost on the way %s is only asked about', async (where, status) => {
    const preview = await previewAccountLink(guestId)
    cutRoad('POST /auth/guest/account-link/confirm', where)
    const outcome = await confirmAccountLink(preview, true).catch(({ message }) => message)
    expect((await queryLinkStatus(guestId)).status).toBe(status)
    if (status === 'COMPLETED') return expectMoved()
    expect(outcome).toContain('尚未确认绑定结果')
    await expect(previewAccountLink(guestId)).rejects.toThrow('上次绑定结果待核')
    await expect(confirmAccountLink(preview, true)).rejects.toThrow('原确认结果仍待核')
    expect(getCoins(readerId)).toBe(100)
  })

  test('what has changed since the summary is refused, and needs a new one', async () => {
    const preview = await previewAccountLink(guestId)
    findAccount(guestId)!.isGuest = false // has 100 coins more now
    await expect(confirmAccountLink(preview, true)).rejects.toThrow('原摘要已失效，请重新预览')
    expect(isLinkPending(guestId)).toBe(false)
    expect((await previewAccountLink(guestId)).balanceCoin).toBe(160)
  })

  test('an open purchase, an old summary and a full device stop it before anything is sent', async () => {
    const owner = { kind: 'ACCOUNT', id: readerId } as const
    beginPendingPurchase(owner, { productId: 'p' })
    const reasons = ['源账号或目标账号尚有未完成购买，请先核对原交易']
    expect(await previewAccountLink(guestId)).toMatchObject({ canConfirm: false, reviewReasons: reasons })
    discardPendingPurchase(owner)

    const preview = await previewAccountLink(guestId)
    vi.spyOn(storage, 'setVerified').mockImplementationOnce(() => {
      throw new DOMException('QuotaExceededError')
    })
    await expect(confirmAccountLink(preview, true)).rejects.toThrow('无法保存绑定核对记录，本次未提交确认')
    vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 3_600_000)
    await expect(confirmAccountLink(preview, true)).rejects.toThrow('本次权益摘要已过期')
    expect(getCoins(readerId)).toBe(100)
  })

  test('a token that has run out is renewed first', async () => {
    expireAccessTokens()
    expect((await queryLinkStatus(guestId)).status).toBe('NOT_LINKED')
  })

  test('an answer that cannot be is no success', () => {
    const link = { status: 'COMPLETED', sourceReference: 'a', targetReference: 'b', linkId: '1' } as const
    const reply = { ...link, transferredCoin: -1, transferredPoints: 0, completedAt: '2026-01-01' }
    expect(() => isLinkCompleted(reply, 'a', 'b')).toThrow('无法确认原账号绑定结果，请仅核对状态')
  })
})

describe('signing in with Apple to what a guest owns', () => {
  const bind = () => bindGuestAppleLogin(guestId)
  const address = '/auth/guest/apple-binding'

  test('is added once, and then known', async () => {
    const [one, other] = await Promise.all([bind(), bind()])
    expect([one, one.kind]).toEqual([other, 'BOUND'])
    expect(findAccount(guestId)?.identities.apple).toBeDefined()
    expect((await bind()).kind).toBe('ALREADY_LINKED')
  })

  test('is left alone when the person does not agree', async () => {
    vi.spyOn(getSignInProviders().apple!, 'signIn').mockRejectedValue({ code: 1001 })
    expect((await bind()).kind).toBe('NOT_AUTHORIZED')
    expect(hasAppleBindingPending(guestId)).toBe(false)
  })

  test('is refused for an Apple account that somebody else uses', async () => {
    accounts.records[0].identities.apple = 'fake-apple-person'
    expect(await bind()).toMatchObject({
      kind: 'FAILED',
      message: expect.stringContaining('本次未替换或合并'),
    })
    expect(hasAppleBindingPending(guestId)).toBe(false)
  })

  test.each([
    ['back', 'LINKED_STATUS', false],
    ['there', 'PENDING', true],
  ] as const)('is only looked up after an answer was lost on the way %s', async (where, kind, isPending) => {
    cutRoad(`POST ${address}`, where)
    expect((await bind()).kind).toBe(kind)
    expect((await fetchGuestAppleBinding(guestId)).pending).toBe(isPending)
    if (isPending) expect((await bind()).kind).toBe('PENDING')
  })

  test('stays open after a fault of the server', async () => {
    refuseNext(`POST ${address}`, new Refusal('服务器出错了', 500, 500))
    expect((await bind()).kind).toBe('PENDING')
  })
})
