import { formatStorePrice } from '@/core/format'
import type { AppleProduct, AppleTransaction, NativePurchase } from '@/platform/native/applePurchases'
import { findPaymentProvider } from '@/platform/payments'
import {
  cancelDirectPurchase,
  discardPendingPurchase,
  findPendingRecord,
  isOpenRecord,
  type JournalOwner,
  recordPendingTransaction,
} from './journal'

interface QueueOptions {
  /** Who bought: the account, or the guest. */
  username: string
  /** Leaves what was bought in Apple's queue until it has been delivered. */
  manualFinishTransaction?: true
}

/** The way to the App Store: the phone's own payment provider, or our purchase plugin in its place. */
export interface ApplePaymentChannel {
  id: 'appleiap'
  requestProduct?(productIds: string[]): Promise<AppleProduct[]>
  /** Of the phone's own provider. */
  requestPayment?(options: QueueOptions & { productid: string; quantity: number }): Promise<AppleTransaction>
  restoreCompletedTransactions(options: QueueOptions): Promise<AppleTransaction[]>
  finishTransaction(transaction: AppleTransaction): Promise<void>
  /** All that was ever bought on this phone, with receipts. Only some phones' own provider has it. */
  restoreReceipts?(options: Pick<QueueOptions, 'manualFinishTransaction'>): Promise<unknown>
  /** These three only with the plugin, which keeps a record of each purchase from before it is paid. */
  nativePrepare?(
    productId: string,
    owner: string,
    shown: { price: number; currency?: string },
  ): Promise<string>
  nativeRead?(operationId: string, productId: string, owner: string): Promise<NativePurchase>
  nativePurchase?(operationId: string, productId: string, owner: string): Promise<AppleTransaction>
}

export type AppleIapChannelOverride = (provider: ApplePaymentChannel) => Promise<ApplePaymentChannel>

let appleIapChannelOverride: AppleIapChannelOverride | undefined
let channel: Promise<ApplePaymentChannel> | undefined

/** A channel in use is never switched: a purchase may be under way in it. */
export function installAppleIapChannelOverride(override: AppleIapChannelOverride): void {
  if (channel) throw new Error('Apple支付通道已经初始化，不能切换通道')
  appleIapChannelOverride = override
}

async function findChannel(): Promise<ApplePaymentChannel> {
  const provider = findPaymentProvider('appleiap') as ApplePaymentChannel | undefined
  if (!provider) throw new Error('当前安装包未包含 Apple 应用内购买模块，请安装最新测试包')
  return appleIapChannelOverride ? appleIapChannelOverride(provider) : provider
}

/** The same for everybody who asks; after a failure the next one looks again. */
export function getApplePaymentChannel(): Promise<ApplePaymentChannel> {
  channel ??= findChannel().catch((error) => {
    channel = undefined
    throw error
  })
  return channel
}

/** What the phone says went wrong, without the names of its functions. */
export function cleanAppleErrorText(failure: unknown, fallback: string): string {
  const { errMsg, message } = Object(failure) as { errMsg?: string; message?: string }
  return (errMsg || message || fallback)
    .replace(/^requestPayment:fail\s*/i, '')
    .replace(/^Payment_appleiap:/i, '')
}

/** Waits for the phone, and speaks for it when it fails. */
async function ask<T>(answer: Promise<T>, fallback: string): Promise<T> {
  try {
    return await answer
  } catch (failure) {
    throw new Error(cleanAppleErrorText(failure, fallback))
  }
}

async function requestStoreProducts(
  { requestProduct }: ApplePaymentChannel,
  productIds: string[],
): Promise<AppleProduct[]> {
  if (!requestProduct) throw new Error('当前 Apple 支付通道不支持查询商品，请更新安装包')
  return (await ask(requestProduct(productIds), '无法从 App Store 获取商品')) ?? []
}

/** The whole text must say so: "cancelled by user" may also be a payment that the phone has given up on. */
const cancelledText =
  /^((user\s+)?cancel(l?ed)?|payment\s+cancell?ed|用户取消(支付)?|已取消支付|取消付款)[.!。．！]?$/i

/** A payment that has surely not been made. */
export interface ApplePaymentError extends Error {
  appleIapCancelled?: boolean
  appleIapNotStarted?: boolean
}

export const isApplePaymentCancelled = (error: unknown): boolean =>
  (error as ApplePaymentError | undefined)?.appleIapCancelled === true

export const isSurelyUnpaid = (error: unknown): boolean =>
  isApplePaymentCancelled(error) || (error as ApplePaymentError | undefined)?.appleIapNotStarted === true

/** The plugin's operations that this run of the app has asked Apple to take money for. */
const askedOperations = new Set<string>()

/** Call it only when the journal knows of the purchase: whatever happens here, money may have been taken. */
export async function requestApplePayment(
  productId: string,
  username: string,
  operationId?: string,
): Promise<AppleTransaction> {
  const { nativePurchase, requestPayment } = await getApplePaymentChannel()
  if (nativePurchase) {
    if (!operationId) throw new Error('本次原生购买上下文尚未保存，请保留原记录')
    askedOperations.add(operationId)
    return nativePurchase(operationId, productId, username)
  }
  try {
    return await requestPayment!({
      productid: productId,
      quantity: 1,
      username,
      manualFinishTransaction: true,
    })
  } catch (failure) {
    const isCancelled = cancelledText.test(cleanAppleErrorText(failure, 'Apple 支付结果待核对').trim())
    const message = isCancelled ? '已取消支付' : 'Apple 支付结果待核对，请勿重复支付'
    throw Object.assign(new Error(message), { appleIapCancelled: isCancelled })
  }
}

export function transactionProductId(transaction: AppleTransaction, fallback = ''): string {
  const payment = Object(transaction.payment)
  const { productIdentifier, productid } = transaction
  return String(
    productIdentifier || productid || payment.productIdentifier || payment.productid || fallback || '',
  )
}

/** What Apple has taken money for and still keeps for this buyer. */
export const readUnfinishedTransactions = (
  { restoreCompletedTransactions }: ApplePaymentChannel,
  username: string,
): Promise<AppleTransaction[]> =>
  ask(restoreCompletedTransactions({ username, manualFinishTransaction: true }), '恢复 Apple 未完成订单失败')

/** "1" is paid, "3" restored; some phones tell no state. All others are not ours to deliver. */
export const isPaidTransaction = ({ transactionState }: AppleTransaction): boolean =>
  ['', '1', '3'].includes(String(transactionState ?? ''))

/**
 * Asks the plugin what became of the owner's open purchase, for an app that was closed on the way. One that was only
 * prepared, and that this run has not paid, was never shown to Apple: the buyer may try again.
 */
async function syncNativeAppleIapPending(
  owner: JournalOwner,
  { nativeRead }: ApplePaymentChannel,
): Promise<void> {
  const record = findPendingRecord(owner)
  if (!isOpenRecord(record) || !record.nativeOperationId || !nativeRead) return
  const { nativeOperationId, productId, phase } = record
  const { status, transactionIdentifier } = await nativeRead(nativeOperationId, productId, owner.id)

  const wasNeverAsked = status === 'PREPARED' && !askedOperations.has(nativeOperationId)
  if (status === 'USER_CANCELLED' || status === 'NOT_STARTED' || (wasNeverAsked && !record.transactionId)) {
    if (record.transactionId || record.confirmed || phase !== 'PAYMENT_UNKNOWN')
      throw new Error('原购买结果冲突，请保留记录核对')
    if (record.direct) cancelDirectPurchase(owner)
    else discardPendingPurchase(owner)
  } else if (status === 'TRANSACTION_RECEIVED' && transactionIdentifier && phase !== 'DELIVERED_PENDING')
    recordPendingTransaction(owner, transactionIdentifier, productId)
}

/** All that a purchase asks of the App Store. */
export const appleIapChannel = {
  getChannel: getApplePaymentChannel,
  requestStoreProducts,
  requestPayment: requestApplePayment,
  finishTransaction: (channel: ApplePaymentChannel, transaction: AppleTransaction): Promise<void> =>
    ask(channel.finishTransaction(transaction), '关闭 Apple 交易失败'),
  transactionProductId,
  /** "CNY" from "zh_CN@currency=CNY". */
  currencyFromLocale: (text?: unknown): string | undefined =>
    /currency\s*=\s*([a-z]{3})\b/i.exec(String(text ?? ''))?.[1].toUpperCase(),
  formatStorePrice,
  syncNativeAppleIapPending,
}
