import { defaultServiceEmail } from '@/core/config/buildSettings'
import { requestAppleGuest } from '@/core/purchaseIdentity/appleGuest'
import { hasPurchaseIdentity } from '@/core/purchaseIdentity/identities'
import { getAccessToken, getAccountRevision } from '@/core/session/session'
import { isIosPlatform } from '@/platform/system'
import { appleIapChannel } from './channel'
import {
  assertAnonymousRecovery,
  type DirectPurchaseRequest,
  type RestoredContentPass,
  receiptRecoverableTypes,
  restoreScopeText,
  setRestoredContentPass,
} from './directClient'
import { createLegacyRestoreAttempt, isRestorePending, legacyRestore } from './legacyRestore'
import { getAppleIapBlockState, runApplePurchaseExclusive } from './purchaser'

/**
 * For somebody who has bought without an account and lost the guest's credential: one item, proved by Apple's receipt,
 * can be read for a while. It gives back no account and no coins.
 */
export async function recoverByReceipt(asked: DirectPurchaseRequest): Promise<void> {
  if (!isIosPlatform() || !receiptRecoverableTypes.includes(asked.businessType))
    throw new Error(restoreScopeText)
  const revision = getAccountRevision()
  assertAnonymousRecovery(revision)
  if (getAppleIapBlockState().blocked)
    throw new Error('本机仍有结果待核的原支付，请先核对原交易，不启动新的恢复')
  const options = await requestAppleGuest<{ enabled?: boolean }>('/apple-iap/receipt-recovery/options', {
    method: 'GET',
  })
  if (options?.enabled !== true)
    throw new Error(`收据恢复暂未启用，请保留原购买记录并联系 ${defaultServiceEmail}；请勿重新付款`)
  assertAnonymousRecovery(revision)
  if (isRestorePending())
    throw new Error('Apple 恢复结果仍未知，原记录保留；请稍后点本按钮核对，不要重新购买')

  await runApplePurchaseExclusive(async () => {
    const receipts = await readReceipts(revision)
    let failure = new Error(restoreScopeText)
    for (const receiptBase64 of receipts) {
      assertAnonymousRecovery(revision)
      try {
        setRestoredContentPass(await askForPass(asked, receiptBase64, revision))
        return
      } catch (error) {
        assertAnonymousRecovery(revision)
        failure = error as Error
      }
    }
    throw failure
  })
}

async function readReceipts(revision: number): Promise<string[]> {
  assertAnonymousRecovery(revision)
  if ((legacyRestore.attempt?.revision ?? revision) !== revision)
    throw new Error('原恢复属于此前会话，请先联系售后核对；不把旧回调交给新身份')
  if (!legacyRestore.attempt) {
    const channel = await appleIapChannel.getChannel()
    assertAnonymousRecovery(revision)
    legacyRestore.attempt = createLegacyRestoreAttempt(channel, revision)
    await legacyRestore.attempt.start().catch(() => {
      throw new Error(`当前安装包尚不能读取完整 Apple 恢复收据，请联系 ${defaultServiceEmail}；请勿重复付款`)
    })
  }
  const { phase, receipts } = legacyRestore.attempt.snapshot()
  if (phase !== 'READY') throw new Error('Apple 恢复尚未得到确定结果，请保留原记录并稍后核对，不要重新购买')
  if (!receipts.length || receipts.length > 4)
    throw new Error(`原生收据尚不能明确核对，请联系 ${defaultServiceEmail}；请勿再次付款`)
  return receipts
}

async function askForPass(
  { businessType, targetId }: DirectPurchaseRequest,
  receiptBase64: string,
  revision: number,
): Promise<RestoredContentPass> {
  const pass = await requestAppleGuest<Partial<RestoredContentPass>>('/apple-iap/receipt-recovery/recover', {
    method: 'POST',
    body: { businessType, targetId, receiptBase64 },
    timeout: 30_000,
    guard: () => revision === getAccountRevision() && !getAccessToken() && !hasPurchaseIdentity(),
  })
  assertAnonymousRecovery(revision)
  const { capability = '', expiresAt = 0, ledgerScope, message } = pass ?? {}
  const isOurs =
    /^[\w-]{43}$/.test(capability) &&
    pass?.businessType === businessType &&
    pass.targetId === targetId &&
    Number.isFinite(expiresAt) &&
    expiresAt > Date.now()
  if (!isOurs) throw new Error('恢复内容与当前入口不符，请联系售后核对')
  return { capability, businessType, targetId, expiresAt, ledgerScope, message, revision }
}
