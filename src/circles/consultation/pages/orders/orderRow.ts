import {
  type ConsultCall,
  countBilledMinutes,
  counterpartOf,
  isUnderWay,
  mediumOf,
} from '@/circles/consultation/call'
import {
  answererNameOf,
  askerNameOf,
  type ConsultQuestion,
  headlineOf,
} from '@/circles/consultation/question'

export const orderBuckets = {
  done: { label: '已完成', tone: 'success' },
  pending: { label: '待处理', tone: 'warning' },
  refunded: { label: '已退款' },
  review: { label: '待核实', tone: 'danger' },
}
export type OrderBucket = keyof typeof orderBuckets

/** A question or a call, from the side of who looks at it. */
export interface ConsultOrderRow {
  key: string
  kind: 'qa' | 'call'
  id: string
  /** The person has asked or called; otherwise they are the expert. */
  mine: boolean
  title: string
  counterpart: string
  bucket: OrderBucket
  createdAt: string
  amountText: string
  /** What the amount is, when it is neither paid nor earned. */
  amountNote?: string
  isIncome?: boolean
  note?: string
  /** What the person has paid for it, or has in escrow. */
  paidCoin?: number
}

type Amount = Pick<ConsultOrderRow, 'amountText' | 'amountNote' | 'isIncome' | 'note' | 'paidCoin'>

const paid = (paidCoin = 0, note?: string): Amount => ({ amountText: `−${paidCoin}`, paidCoin, note })

const questionBuckets: Partial<Record<string, OrderBucket>> = {
  ANSWERED: 'done',
  PENDING: 'pending',
  REFUNDED: 'refunded',
}

export function toQuestionOrderRow(question: ConsultQuestion, userId: string): ConsultOrderRow {
  const { id, askerId, status, priceCoin, createdAt } = question
  const [mine, bucket] = [askerId === userId, questionBuckets[status] ?? 'review']
  const amounts: Record<OrderBucket, Amount> = mine
    ? {
        pending: paid(priceCoin, '托管中'),
        done: paid(priceCoin),
        refunded: { amountText: `+${priceCoin}`, isIncome: true, note: '金币已退回钱包' },
        review: { amountText: '待核实', note: '历史关闭状态，退款请以钱包记录为准' },
      }
    : {
        pending: { amountText: `${priceCoin}`, note: '待我回答' },
        done: { amountText: `${priceCoin}`, isIncome: true, note: '按平台分成结算' },
        refunded: { amountText: `${priceCoin}`, note: '已拒答退回' },
        review: { amountText: '待核实', note: '历史关闭状态，退款待核对' },
      }
  return {
    key: `qa-${id}`,
    kind: 'qa',
    id,
    mine,
    title: headlineOf(question) || '图文咨询',
    counterpart: mine ? answererNameOf(question) : `${askerNameOf(question)} 提问`,
    bucket,
    createdAt,
    ...amounts[bucket],
  }
}

export function toCallOrderRow(call: ConsultCall, userId: string): ConsultOrderRow {
  const { id, callerId, status, durationSec, prepaidCoin, settledCoin = 0, pricePerMinute, createdAt } = call
  const mine = callerId === userId
  const over = status === 'ENDED' ? 'done' : 'refunded'
  const bucket = isUnderWay(call) ? 'pending' : over
  const amounts: Record<typeof bucket, Amount> = {
    pending: mine
      ? paid(prepaidCoin, '金币预扣中，尚未结算')
      : { amountText: '0', note: '对方预扣中，你尚无收入' },
    done: mine
      ? paid(settledCoin, `${pricePerMinute} 金币/分钟`)
      : { amountText: `${settledCoin}`, amountNote: '订单', note: '分成到账请以收益账户为准' },
    refunded: { amountText: '0', note: '预扣已全额退回' },
  }
  return {
    key: `call-${id}`,
    kind: 'call',
    id,
    mine,
    title: `${mediumOf(call)}连麦${bucket === 'done' ? ` ${countBilledMinutes(durationSec)} 分钟` : ''}`,
    counterpart: counterpartOf(call, mine).name + (mine ? '' : ' 发起'),
    bucket,
    createdAt,
    ...amounts[bucket],
  }
}
