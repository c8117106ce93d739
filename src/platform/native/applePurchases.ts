import type { NativeExtensions } from './extensions'

export interface AppleProduct {
  productid: string
  title?: string
  description?: string
  price: number
  /** Such as "currency=CNY". */
  pricelocal: string
  [field: string]: unknown
  /** As it is shown to the person. */
  localizedPrice: string
}

export interface NativePurchase {
  operationId: string
  /** In lower case. */
  owner: string
  productId: string
  status: string
  transactionIdentifier?: string
}

export interface AppleTransaction {
  transactionIdentifier?: string
  productIdentifier?: string
  transactionState?: number | string
  transactionReceipt?: string
  /** Comes from the plugin, which must also finish it. */
  vexoStoreKit2?: boolean
  [field: string]: unknown
}

interface PurchaseKey {
  operationId: string
  productId: string
  owner: string
}

/** What the plugin does, by the name of the action: what it is sent and what it answers beside `status`. */
export interface AppleActions {
  capability: [object, { protocol?: number }]
  quote: [{ productIds: string[] }, { products?: AppleProduct[] }]
  prepare: [{ productId: string; owner: string; price: number; currency?: string }, Partial<NativePurchase>]
  read: [PurchaseKey, Partial<NativePurchase>]
  purchase: [PurchaseKey, Partial<NativePurchase>]
  unfinished: [{ owner: string }, { transactions?: AppleTransaction[] }]
  finish: [{ transactionId: string }, { transactionIdentifier?: string }]
}

export type AppleAnswer<Action extends keyof AppleActions> = AppleActions[Action][1] & { status: string }

/** The plugin's one function. */
export type AppleIapInvoke = NonNullable<NativeExtensions['invokeAppleIapByJs']>

/** A payment may have been made even when there is no answer, so no failure here says that it was not. */
export function callApplePurchases<Action extends keyof AppleActions>(
  invoke: AppleIapInvoke,
  action: Action,
  fields: AppleActions[Action][0],
): Promise<AppleAnswer<Action>> {
  return new Promise((resolve, reject) => {
    const refuse = (message: string) => reject(new Error(message))
    const timer = setTimeout(
      () => refuse('原生购买记录暂未读回，请保留应用数据'),
      action === 'purchase' ? 120_000 : 30_000,
    )
    const onAnswer = (text: string) => {
      clearTimeout(timer)
      const answer = parseAnswer(text)
      if (typeof answer?.status === 'string') resolve(answer as AppleAnswer<Action>)
      else refuse('原生购买结果不完整，请保留原记录')
    }
    try {
      invoke(JSON.stringify({ action, ...fields }), onAnswer)
    } catch {
      clearTimeout(timer)
      refuse('原生购买通道暂不可用，请保留原记录')
    }
  })
}

function parseAnswer(text: string): { status?: unknown } | null {
  try {
    return JSON.parse(text)
  } catch {
    return null
  }
}
