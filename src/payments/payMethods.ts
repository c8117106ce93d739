import { getJson } from '@/core/server/requestClient'
import { payMethods } from '@/orders/payMethods'
import { isAndroidPlatform } from '@/platform/system'

export interface PayMethodOption {
  id: 'alipay' | 'wechat'
  name: string
  badge: string
  badgeColor: string
  color: string
  enabled: boolean
}

/** How a way to pay is drawn. */
export type PayMethodMark = Pick<PayMethodOption, 'name' | 'badge' | 'badgeColor'>

/** Its badge is Apple's logo, which only Apple's own fonts have. */
export const applePay: PayMethodMark = { name: 'Apple App Store', badge: '\uF8FF', badgeColor: 'var(--ink)' }

function toOption(id: PayMethodOption['id']): PayMethodOption {
  const { offer } = payMethods[id]
  return { id, ...offer, badgeColor: offer.color, enabled: true }
}

const alipay = toOption('alipay')
export const wechatPay = toOption('wechat')

export const listPayMethods = (isWechatAllowed = true): PayMethodOption[] =>
  isWechatAllowed ? [alipay, wechatPay] : [alipay]

/** What this phone can pay with: Alipay only on Android, WeChat while its mini-program takes payments. */
export const listPayMethodsOf = (platform: string, isWechatOpen: boolean): PayMethodOption[] =>
  listPayMethods(isWechatOpen).filter(({ id }) => id !== 'alipay' || isAndroidPlatform(platform))

export function assertPayMethodAllowed(platform: string, method: string): void {
  if (isAndroidPlatform(platform) && method !== 'alipay' && method !== 'wechat')
    throw new Error('当前请选择支付宝或微信支付')
  if (!isAndroidPlatform(platform) && method === 'alipay') throw new Error('当前设备暂不支持此支付宝付款方式')
}

/** On iOS only goods that are sent to somebody may be paid outside the App Store. */
export const isIosDigitalOrderBlocked = (platform: string, orderType: string, hasShippingAddress: boolean) =>
  platform === 'ios' && !(orderType === 'PRODUCT' && hasShippingAddress)

/** False also when that cannot be found out. */
export async function isMiniProgramPayAvailable(): Promise<boolean> {
  try {
    const answer = await getJson('/shop/payment-mini-config', { 'Cache-Control': 'no-cache' })
    const { enabled, available } = Object(answer)
    return enabled === true && available === true
  } catch {
    return false
  }
}
