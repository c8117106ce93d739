export interface PayMethod {
  /** What the app's addresses call it. */
  id: string
  /** What the server calls it. */
  code: string
  /** On a receipt. */
  label: string
  /** While it is being paid with. */
  payingLabel?: string
  /** How it is shown where people choose; absent for what nobody can choose. */
  offer?: { name: string; badge: string; color: string }
}

/** Every way in which an order can have been paid. Which of them a phone may use is the business of `payments`. */
export const payMethods = {
  alipay: {
    id: 'alipay',
    code: 'ALIPAY',
    label: '支付宝',
    payingLabel: '支付宝',
    offer: { name: '支付宝支付', badge: '支', color: '#1677FF' },
  },
  wechat: {
    id: 'wechat',
    code: 'WECHAT',
    label: '微信支付',
    payingLabel: '微信支付',
    offer: { name: '微信支付', badge: '微', color: '#07C160' },
  },
  unionpay: { id: 'unionpay', code: 'UNIONPAY', label: '银联支付' },
  huifu: { id: 'huifu', code: 'HUIFU', label: '汇付支付' },
  apple: { id: 'apple', code: 'APPLE', label: 'Apple 支付' },
  coins: { id: 'coins', code: 'COIN', label: '国学币', payingLabel: '学习币支付' },
} satisfies Record<string, PayMethod>

/** By the app's name for it, or by the server's. */
export const findPayMethod = (name?: string): PayMethod | undefined =>
  Object.values(payMethods).find(({ id, code }) => name === id || name === code)

export const unknownPayMethodLabel = '在线支付'
