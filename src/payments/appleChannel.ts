import type { AppleProduct, AppleTransaction, NativePurchase } from '@/platform/native/applePurchases'
import { findPaymentProvider } from '@/platform/payments'

/** The way to the App Store: the phone's own payment provider, or our purchase plugin in its place. */
export interface ApplePaymentChannel {
  id: 'appleiap'
  requestProduct(productIds: string[]): Promise<AppleProduct[]>
  restoreCompletedTransactions(options: { username: string }): Promise<AppleTransaction[]>
  finishTransaction(transaction: AppleTransaction): Promise<void>
  /** These three only with the plugin, which keeps a record of each purchase from before it is paid. */
  nativePrepare?(
    productId: string,
    owner: string,
    shown: { price: number; currency: string },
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
