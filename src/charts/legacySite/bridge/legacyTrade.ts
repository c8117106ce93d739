import { legacyDomains, legacyPaymentAppId } from '@/charts/legacySite/settings'
import { isCancelled } from '@/content/sharing/share'
import { isRecord } from '@/core/server/isRecord'
import { path } from '@/core/server/path'
import { toFetchableUrl } from '@/platform/childWebView/siteMirror'
import { sendRequest } from '@/platform/http'
import { findPaymentProvider, type WechatPayProvider } from '@/platform/payments'
import { isAndroidPlatform, isIosPlatform } from '@/platform/system'

// The trade, its price and its confirmation belong to the old site: the app only takes it to WeChat.

export const legacyPaymentTexts = {
  INVALID_ORDER: '旧排盘订单无效，请返回订单页重新操作',
  UNAVAILABLE: '旧排盘微信支付暂时不可用，请确认已安装微信及最新应用后重试',
  STALE_PAGE: '当前排盘页面已变化，请在原订单页重新操作',
  BUSY: '已有旧排盘支付正在处理，请勿重复点击',
  INVALID_RESPONSE: '旧排盘支付参数暂不可用，请稍后在原订单页重试',
}

export class LegacyPaymentError extends Error {
  override name = 'LegacyPaymentError'
  constructor(readonly code: keyof typeof legacyPaymentTexts) {
    super(legacyPaymentTexts[code])
  }
}

/** What WeChat has said; only the old site knows whether the trade is paid. */
export type PaymentOutcome = 'submitted' | 'cancelled' | 'unconfirmed'

function toParamString(value: unknown): string {
  if (typeof value === 'string') return value
  return Number.isSafeInteger(value) && Number(value) >= 0 ? String(value) : ''
}

/** The order as WeChat Pay takes it. Throws when anything about the answer is not as it must be. */
export function readLegacyTrade(answer: unknown) {
  if (!isRecord(answer)) throw new LegacyPaymentError('INVALID_RESPONSE')
  const fixed = { appid: legacyPaymentAppId, appId: legacyPaymentAppId, package: 'Sign=WXPay' }
  if (Object.entries(fixed).some(([name, value]) => name in answer && answer[name] !== value))
    throw new LegacyPaymentError('INVALID_RESPONSE')
  const need = (name: string, rule: RegExp) => {
    const value = toParamString(answer[name])
    if (!rule.test(value)) throw new LegacyPaymentError('INVALID_RESPONSE')
    return value
  }
  return {
    appid: fixed.appid,
    partnerid: need('partnerId', /^\d{6,32}$/),
    prepayid: need('prepayId', /^[\w-]{1,128}$/),
    timestamp: need('timeStamp', /^[1-9]\d{8,11}$/),
    noncestr: need('nonceStr', /^[a-z\d]{1,32}$/i),
    sign: need('sign', /^([\da-f]{32}|[a-z\d+/]{40,512}={0,2})$/i),
    package: fixed.package,
  }
}

async function fetchLegacyTrade(tradeNo: string) {
  const url = `https://www.${legacyDomains.legacyPaymentDomain}${path`/app/getTrade.php?app=vexo&trade_no=${tradeNo}`}`
  const request = { url: toFetchableUrl(url), headers: { Accept: 'application/json' }, timeout: 10_000 }
  const answer = await sendRequest(request).catch(() => undefined)
  return readLegacyTrade(answer?.status === 200 && answer.data)
}

let legacyPaymentInFlight = false

export async function payLegacyTrade(
  tradeNo: string,
  { canProceed, beforeNativePay }: { canProceed(): boolean; beforeNativePay(): void },
): Promise<PaymentOutcome> {
  if (legacyPaymentInFlight) throw new LegacyPaymentError('BUSY')
  const wechat = findPaymentProvider('wxpay') as WechatPayProvider | undefined
  const isSetUp = legacyPaymentAppId && legacyDomains.legacyPaymentDomain
  if (!wechat || !isSetUp || !(isAndroidPlatform() || isIosPlatform()))
    throw new LegacyPaymentError('UNAVAILABLE')
  legacyPaymentInFlight = true
  try {
    const order = await fetchLegacyTrade(tradeNo)
    if (!canProceed()) throw new LegacyPaymentError('STALE_PAGE')
    beforeNativePay()
    try {
      await wechat.requestPayment(order)
      return 'submitted'
    } catch (error) {
      return isCancelled(error) ? 'cancelled' : 'unconfirmed'
    }
  } finally {
    legacyPaymentInFlight = false
  }
}
