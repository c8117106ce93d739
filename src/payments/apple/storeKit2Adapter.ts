import { isUuid } from '@/core/purchaseIdentity/guestIdentity'
import {
  type AppleIapInvoke,
  type AppleTransaction,
  callApplePurchases,
  type NativePurchase,
} from '@/platform/native/applePurchases'
import type { AppleIapChannelOverride, ApplePaymentChannel } from './channel'

const knownStatuses = [
  'PREPARED',
  'PURCHASING',
  'TRANSACTION_RECEIVED',
  'USER_CANCELLED',
  'NOT_STARTED',
  'PENDING',
  'UNKNOWN',
]

/** What the plugin answers must be the purchase that was asked for, or money may go to the wrong one. */
function checkPurchase(
  answer: Partial<NativePurchase>,
  asked: { operationId?: string; productId: string; owner: string },
): NativePurchase {
  const { operationId, owner, productId, status = '', transactionIdentifier } = answer
  const isAsked =
    isUuid(operationId) &&
    operationId === (asked.operationId ?? operationId) &&
    owner === asked.owner.toLowerCase() &&
    productId === asked.productId &&
    knownStatuses.includes(status) &&
    /^\d+$/.test(transactionIdentifier ?? '0')
  if (!isAsked) throw new Error('原生记录与原购买不一致，请保留原交易')
  if (status === 'TRANSACTION_RECEIVED' && !transactionIdentifier)
    throw new Error('原生交易号尚未读回，请保留原记录')
  return answer as NativePurchase
}

function purchaseError(status: string): Error {
  const messages: Partial<Record<string, string>> = {
    USER_CANCELLED: '已取消支付',
    NOT_STARTED: 'Apple 商店报价已变化或暂不可读，本次未开始支付，请刷新核对',
  }
  return Object.assign(new Error(messages[status] ?? '原 Apple 支付结果仍待核对，请勿重复支付'), {
    appleIapCancelled: status === 'USER_CANCELLED',
    appleIapNotStarted: status === 'NOT_STARTED',
  })
}

/** Puts our purchase plugin in the place of the phone's Apple provider, on phones where it works. */
export function createStoreKit2Adapter(invoke: AppleIapInvoke): AppleIapChannelOverride {
  return async (provider) => {
    const { status, protocol } = await callApplePurchases(invoke, 'capability', {})
    if (status === 'UNSUPPORTED') return provider
    if (status !== 'READY' || protocol !== 1) throw new Error('请核对当前苹果安装包')
    return createChannel(invoke, provider)
  }
}

const createChannel = (invoke: AppleIapInvoke, provider: ApplePaymentChannel): ApplePaymentChannel => ({
  id: 'appleiap',

  async requestProduct(productIds) {
    const { status, products } = await callApplePurchases(invoke, 'quote', { productIds })
    if (status !== 'QUOTED' || !Array.isArray(products)) throw new Error('Apple 商店报价已变化，请刷新后核对')
    const isComplete = products.every(
      ({ productid, price, pricelocal, localizedPrice }) =>
        productIds.includes(productid) &&
        Number.isFinite(price) &&
        price >= 0 &&
        /^currency=[A-Z]{3}$/.test(pricelocal) &&
        localizedPrice?.trim(),
    )
    if (!isComplete) throw new Error('Apple 商品报价不完整')
    return products
  },

  async nativePrepare(productId, owner, { price, currency }) {
    const answer = await callApplePurchases(invoke, 'prepare', { productId, owner, price, currency })
    return checkPurchase(answer, { productId, owner }).operationId
  },

  async nativeRead(operationId, productId, owner) {
    const asked = { operationId, productId, owner }
    return checkPurchase(await callApplePurchases(invoke, 'read', asked), asked)
  },

  async nativePurchase(operationId, productId, owner) {
    const asked = { operationId, productId, owner }
    const purchase = checkPurchase(await callApplePurchases(invoke, 'purchase', asked), asked)
    if (purchase.status !== 'TRANSACTION_RECEIVED') throw purchaseError(purchase.status)
    return {
      transactionIdentifier: purchase.transactionIdentifier,
      productIdentifier: productId,
      transactionState: 1,
      vexoStoreKit2: true,
    }
  },

  async restoreCompletedTransactions(options) {
    const [queue, restored] = await Promise.all([
      callApplePurchases(invoke, 'unfinished', { owner: options.username }),
      provider.restoreCompletedTransactions(options),
    ])
    if (queue.status !== 'QUEUE' || !Array.isArray(queue.transactions)) throw new Error('')
    const identify = (transaction: AppleTransaction) => String(transaction.transactionIdentifier ?? '')
    const all = [...restored, ...queue.transactions]
    return [...new Map(all.map((transaction) => [identify(transaction), transaction])).values()]
  },

  async finishTransaction(transaction) {
    if (!transaction.vexoStoreKit2) return provider.finishTransaction(transaction)
    const transactionId = transaction.transactionIdentifier ?? ''
    const { status, transactionIdentifier } = await callApplePurchases(invoke, 'finish', { transactionId })
    if (status !== 'FINISHED' || transactionIdentifier !== transactionId)
      throw new Error('原Apple交易仍待收尾')
  },
})
