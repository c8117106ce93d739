import { getJson } from '@/core/server/requestClient'

export interface PayMethodOption {
  id: 'alipay' | 'wechat'
  name: string
  badge: string
  badgeColor: string
  color: string
  enabled: boolean
}

const alipay: PayMethodOption = {
  id: 'alipay',
  name: '支付宝支付',
  badge: '支',
  badgeColor: '#1677FF',
  color: '#1677FF',
  enabled: true,
}
export const wechatPay: PayMethodOption = {
  id: 'wechat',
  name: '微信支付',
  badge: '微',
  badgeColor: '#07C160',
  color: '#07C160',
  enabled: true,
}

export const isAndroidPlatform = (platform: string) => platform.toLowerCase() === 'android'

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
