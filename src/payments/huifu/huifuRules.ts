/** The one payment of an order by Alipay, kept until the person signs out. */
export interface HuifuPaymentRecord {
  orderId: string
  /** Written before the server is asked. */
  requestedAt: number
  /** Never changes once it is known. */
  outTradeNo?: string
  qrCode?: string
}

const codeLifetime = 2 * 3_600_000

/** Throws for anything but a payment code of Alipay's own. */
export function toAlipayLaunchUrl(code: unknown): string {
  const isCode =
    typeof code === 'string' &&
    code.length <= 1024 &&
    /^https:\/\/qr\.alipay\.com\/[a-z\d][a-z\d/_?=&%+.,~-]*$/i.test(code)
  if (!isCode) throw new Error('支付宝支付链接无效')
  return `alipays://platformapi/startapp?saId=10000007&qrcode=${encodeURIComponent(code)}`
}

export function isCodeUsable(record: HuifuPaymentRecord | undefined, now = Date.now()): boolean {
  const age = now - (record?.requestedAt ?? Number.NaN)
  if (!record?.outTradeNo || !(age >= 0 && age < codeLifetime)) return false
  try {
    return Boolean(toAlipayLaunchUrl(record.qrCode))
  } catch {
    return false
  }
}

/** Reads that have the server ask the payment channel are few: 8 a minute, and 10 seconds apart unless it matters. */
export function createReadLimit() {
  let reads: number[] = []
  return (isStrict: boolean, now = Date.now()): boolean => {
    reads = reads.filter((time) => now - time < 60_000)
    const mayAsk = reads.length < 8 && (isStrict || now - (reads.at(-1) ?? -Infinity) >= 10_000)
    if (mayAsk) reads.push(now)
    return mayAsk
  }
}
