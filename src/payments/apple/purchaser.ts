import { isVirtualPurchaseEnabled } from '@/core/config/gates'
import { isUuid } from '@/core/purchaseIdentity/guestIdentity'
import {
  assertGuestContextCurrent,
  type GuestPurchaseContext,
  getGuestPurchaseContext,
} from '@/core/purchaseIdentity/guestSession'
import { getAccessToken, getAccountRevision, getCurrentUser } from '@/core/session/session'
import { beginAppActivity } from '@/core/shell/appActivity'
import { isAndroidPlatform } from '@/platform/system'
import { findPendingRecord, isOpenRecord, type JournalOwner } from './journal'
import { isRestorePending } from './legacyRestore'

/** Who pays Apple. */
export interface ApplePurchaser {
  /** Apple keeps it with the transaction, which so belongs to this buyer only. */
  username: string
  sessionRevision: number
  normalToken: string
  guest?: GuestPurchaseContext
}

/** How digital things are bought elsewhere than on an iPhone. */
export function chooseDigitalGoodsChannel(): 'alipay' {
  if (!isVirtualPurchaseEnabled()) throw new Error('小程序虚拟商品购买暂未开放')
  if (!isAndroidPlatform()) throw new Error('当前客户端的数字商品购买暂未开放')
  return 'alipay'
}

export function getAppleAccountId(): string {
  const id = String(getCurrentUser()?.id ?? '').trim()
  if (!id) throw new Error('登录状态已失效，请重新登录后再进行 Apple 支付')
  if (!isUuid(id)) throw new Error('当前账号暂不支持 Apple 购买，请联系客服处理')
  return id
}

export function getAccountPurchaser(): ApplePurchaser {
  const normalToken = getAccessToken()
  if (!normalToken) throw new Error('请使用原购买身份恢复 Apple 交易')
  return { username: getAppleAccountId(), sessionRevision: getAccountRevision(), normalToken }
}

export const toGuestPurchaser = (guest: GuestPurchaseContext): ApplePurchaser => ({
  username: guest.appAccountToken,
  sessionRevision: guest.normalRevision,
  normalToken: guest.normalToken,
  guest,
})

export const toJournalOwner = ({ guest, username }: ApplePurchaser): JournalOwner => ({
  kind: guest ? 'GUEST' : 'ACCOUNT',
  id: username,
})

/** After every await: nothing of one buyer's purchase may reach another. */
export function assertApplePurchaserUnchanged({ guest, username, sessionRevision }: ApplePurchaser): void {
  if (guest) {
    assertGuestContextCurrent(guest)
    return
  }
  const isSame =
    getAccessToken() && getAppleAccountId() === username && getAccountRevision() === sessionRevision
  if (!isSame) throw new Error('账号已切换，请重新进入充值页核对原交易')
}

/** Who would pay now; undefined for a visitor who has never bought anything. */
export function findPurchaser(): ApplePurchaser | undefined {
  if (getAccessToken()) return getAccountPurchaser()
  const guest = getGuestPurchaseContext()
  return guest && toGuestPurchaser(guest)
}

export interface AppleIapBlockState {
  blocked: boolean
  /** Empty when nothing is in the way. */
  message: string
}

/** Whether an earlier purchase must be settled first. Throws when that cannot be told. */
export function getAppleIapBlockState(): AppleIapBlockState {
  const purchaser = findPurchaser()
  const record = purchaser && findPendingRecord(toJournalOwner(purchaser))
  if (!isOpenRecord(record)) return { blocked: false, message: '' }
  if (record.phase === 'DELIVERED_PENDING')
    return {
      blocked: true,
      message: '原交易已确认到账，仍需核对购买凭据或完成 Apple 交易收尾。请勿重复支付。',
    }
  const message =
    record.phase === 'PAYMENT_UNKNOWN' && !record.transactionId
      ? '原 Apple 支付结果仍待核对，尚未取得交易号；请保留原账号及应用数据，由售后核对，不要重复支付。'
      : '原 Apple 支付结果仍待核对。请核对未完成交易，不要重复支付。'
  return { blocked: true, message }
}

let isPurchaseRunning = false

/** One Apple purchase, check or restore at a time in the whole app; a second one is refused, never queued. */
export async function runApplePurchaseExclusive<T>(task: () => Promise<T>): Promise<T> {
  if (isPurchaseRunning || isRestorePending()) throw new Error('正在核对原 Apple 交易，请稍候，不要重复支付')
  isPurchaseRunning = true
  const endActivity = beginAppActivity('payment')
  try {
    return await task()
  } finally {
    isPurchaseRunning = false
    endActivity()
  }
}
