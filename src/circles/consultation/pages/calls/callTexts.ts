import { type ConsultCall, countBilledMinutes, isUnderWay } from '@/circles/consultation/call'

export const directions = {
  outgoing: { label: '拨出', icon: 'phone-outgoing', color: 'var(--text-secondary)' },
  incoming: { label: '接入', icon: 'phone-incoming', color: 'var(--success)' },
  missed: { label: '未接', icon: 'phone', color: 'var(--danger)' },
}

export function directionOf({ status }: ConsultCall, isCaller: boolean): keyof typeof directions {
  if (status === 'MISSED') return 'missed'
  return isCaller ? 'outgoing' : 'incoming'
}

/** 2 分 0 秒, 45 秒 */
export const formatFullDuration = (seconds = 0) =>
  seconds < 60 ? `${seconds} 秒` : `${Math.floor(seconds / 60)} 分 ${seconds % 60} 秒`

/** 2 分钟, 1 分 5 秒, 45 秒; empty for none. */
export const formatShortDuration = (seconds = 0) =>
  seconds ? formatFullDuration(seconds).replace(' 分 0 秒', ' 分钟') : ''

/** What a call has cost or brought, for its line in the list. */
export function describeAmount(call: ConsultCall, isCaller: boolean): { amount: string; note: string } {
  const { status, prepaidCoin = 0, settledCoin = 0, pricePerMinute } = call
  if (status === 'MISSED' || status === 'REFUNDED')
    return { amount: '0 金币', note: isCaller ? '预扣已退回' : '发起方预扣已退回' }
  if (!isCaller)
    return isUnderWay(call)
      ? { amount: '—', note: '发起方预扣中，你尚无收入' }
      : { amount: `${settledCoin} 金币`, note: '订单金额 · 分成请以收益账户为准' }
  if (isUnderWay(call))
    return {
      amount: `−${prepaidCoin} 金币`,
      note: status === 'WAITING' ? '等待接听 · 预扣中' : '通话中 · 按分钟计费',
    }
  return { amount: `−${settledCoin} 金币`, note: `${pricePerMinute} 金币/分钟 已结算` }
}

interface BillLine {
  label: string
  value: string
  isRefund?: boolean
}

/** The last line is the total. */
export function writeBill(call: ConsultCall, isCaller: boolean): BillLine[] {
  const { status, durationSec, pricePerMinute, prepaidCoin = 0, settledCoin = 0, refundedCoin } = call
  const line = (toCaller: string, toExpert: string, coins: number) => ({
    label: isCaller ? toCaller : toExpert,
    value: `${coins} 金币`,
  })
  const refund = (toCaller: string, coins: number) => ({
    ...line(toCaller, '退回发起方', coins),
    isRefund: true,
  })
  const held = line('发起时预扣', '发起方预扣', prepaidCoin)
  if (status !== 'ENDED')
    return [held, refund('退回', refundedCoin || prepaidCoin), line('实际支付', '发起方实际支付', 0)]
  return [
    {
      label: '通话时长',
      value: `${formatFullDuration(durationSec)}（计 ${countBilledMinutes(durationSec)} 分钟）`,
    },
    { label: '计费单价', value: `${pricePerMinute} 金币/分钟` },
    held,
    { label: '实际费用', value: `${settledCoin} 金币` },
    ...(refundedCoin ? [refund('差额退回', refundedCoin)] : []),
    line('实际支付', '订单金额', settledCoin),
  ]
}
