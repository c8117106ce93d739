import type { PurchaseRecord } from '@/payments/apple/purchaseOwner'

const purchaseStatusLabels: Partial<Record<string, string>> = {
  APPLE_VERIFIED: 'Apple 已验签付款',
  COIN_PAID: '已扣国学币',
  COINS_GRANTED: '国学币已发放',
  COINS_REVERSED: '原充值已冲正',
  MEMBERSHIP_GRANTED: '会员已发放',
  MEMBERSHIP_REVOKED: '本次会员权益已撤销',
  FULFILLED: '商品权益已交付',
  ENTITLEMENT_GRANTED: '商品权益已交付',
  ENTITLEMENT_REVOKED: '商品权益已撤销',
  NONE_RECORDED: '无退款记录',
  REFUNDED: 'Apple 已退款',
  REVOKED: 'Apple 已撤销',
  FULL_COIN_REFUND: '已全额退原币',
  PARTIAL_COIN_REFUND: '已部分退原币',
  PENDING: '待核对',
  COMPLETED: '已完成',
}

const label = (status = '') => purchaseStatusLabels[status] ?? '未知/待核对'

/** As the server has booked it, so that customer service reads the same. */
export const formatLedgerTime = (time?: string): string =>
  time ? time.replace('T', ' ').replace(/(\.\d+)?Z/, ' UTC') : '未知（原记录未保存）'

const orderNames = { IAP: '后台充值单号', DIRECT: '原商品订单号', MEMBER_COIN: '会员币购单号' }

/** What was recorded at the sale, each with its name. */
export function listPurchaseFacts(record: PurchaseRecord, accountReference?: string): [string, string][] {
  const { kind, originUserId, currency, cashAmount, refundedCoin, verifiedAt, refundedAt, expireAt } = record
  const cash =
    currency && cashAmount != null ? `${currency} ${cashAmount}` : '未知（原验签记录未含金额或币种）'
  const facts: [string, string | false | undefined][] = [
    [orderNames[kind], record.backendOrderNo || '原记录未保存'],
    ['记录编号', record.recordId],
    ['原成交账号', originUserId !== accountReference && `${originUserId}（按已绑定账号授权查看）`],
    ['Apple 历史实付', kind !== 'MEMBER_COIN' && cash],
    [
      kind === 'IAP' ? '原充值币数' : '实际消费币数',
      kind !== 'DIRECT' && `${record.amountCoin ?? '原记录未知'} 币`,
    ],
    ['付款', label(record.paymentStatus)],
    ['发放', label(record.deliveryStatus)],
    ['退款', label(record.refundStatus) + (refundedCoin ? `（${refundedCoin}币）` : '')],
    ['付款时间', formatLedgerTime(record.paidAt)],
    ['验签入账时间', verifiedAt && formatLedgerTime(verifiedAt)],
    ['退款/撤销记录时间', refundedAt && formatLedgerTime(refundedAt)],
    ['本次会员到期', expireAt && formatLedgerTime(expireAt)],
  ]
  return facts.filter((fact): fact is [string, string] => Boolean(fact[1]))
}
