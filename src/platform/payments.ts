export type PaymentProviderId = 'wxpay' | 'alipay' | 'appleiap'

/** Its operations are those of the provider: what they take and answer is settled where a payment is made. */
export interface PaymentProvider {
  id: PaymentProviderId
  [operation: string]: unknown
}

/** Rejects with code -2, or a text with "cancel", when the person does not pay. */
export interface WechatPayProvider extends PaymentProvider {
  requestPayment(order: Record<string, string>): Promise<void>
}

let providers: PaymentProvider[] = []

/** For a native shell, a development setting and tests. A browser has no payment providers. */
export function setPaymentProviders(installed: PaymentProvider[]): void {
  providers = installed
}

export function addPaymentProvider(provider: PaymentProvider): void {
  providers = [...providers, provider]
}

export const findPaymentProvider = (id: PaymentProviderId): PaymentProvider | undefined =>
  providers.find((provider) => provider.id === id)
