import { type Amount, formatDateTime, toAmount } from '@/core/format'

/** In coins, but for the points. */
export interface WalletSummary {
  balance: number
  frozen: number
  totalRecharge: number
  totalSpent: number
  points: number
}

export type ServerWallet = Partial<
  Record<'coin' | 'frozen' | 'totalRecharged' | 'totalSpent' | 'points', Amount>
>

export const toWalletSummary = (given: ServerWallet | null): WalletSummary => ({
  balance: toAmount(given?.coin),
  frozen: toAmount(given?.frozen),
  totalRecharge: toAmount(given?.totalRecharged),
  totalSpent: toAmount(given?.totalSpent),
  points: toAmount(given?.points),
})

export interface RechargeTier {
  /** Without the bonus. */
  coins: number
  /** Yuan. */
  price: number
  bonus: number
  popular: boolean
}

export interface RechargeConfig {
  options: RechargeTier[]
  /** Coins for a yuan. */
  coinRate: number
}

export type ServerTier = Partial<Record<'amountCoin' | 'coins' | 'amountRmb' | 'price' | 'bonus', Amount>>

export const toRechargeTier = (tier: ServerTier, index: number): RechargeTier => ({
  coins: toAmount(tier.amountCoin ?? tier.coins),
  price: toAmount(tier.amountRmb ?? tier.price),
  bonus: toAmount(tier.bonus),
  popular: index === 2,
})

export const transactionCategoryLabels = {
  purchase: '消费支出',
  refund: '退款到账',
  reward: '奖励收入',
  recharge: '充值',
  withdraw: '提现',
  transfer: '转账',
  other: '账户变动',
}

export type TransactionCategory = keyof typeof transactionCategoryLabels

/** The first that fits the scene holds. */
const categoryRules: [RegExp, TransactionCategory][] = [
  [/recharge/i, 'recharge'],
  [/withdraw/i, 'withdraw'],
  [/refund/i, 'refund'],
  [/reward|gift|sign|checkin/i, 'reward'],
  [/transfer/i, 'transfer'],
  [/order|purchase|consume|buy|pay/i, 'purchase'],
]

export interface ServerTransaction
  extends Record<'amountCoin' | 'amount' | 'balanceAfter' | 'balance', Amount> {
  id: string | number
  scene: string | null
  description: string | null
  refId: string | null
  createdAt: string
}

export interface WalletTransaction {
  id: string
  type: 'income' | 'expense'
  category: TransactionCategory
  title: string
  description: string
  /** Coins; below 0 when they were spent. */
  amount: number
  /** What was left afterwards. */
  balance: number
  /** "2026-06-03 08:30" on this device's clock. */
  createdAt: string
  orderNo?: string
}

export interface TransactionPage {
  list: WalletTransaction[]
  total: number
}

export function normalizeWalletTransaction(row: Partial<ServerTransaction>): WalletTransaction {
  const amount = toAmount(row.amountCoin ?? row.amount)
  const category = categoryRules.find(([words]) => words.test(row.scene ?? ''))?.[1] ?? 'other'
  return {
    id: String(row.id),
    type: amount >= 0 ? 'income' : 'expense',
    category,
    title: row.description || transactionCategoryLabels[category],
    description: row.description ?? '',
    amount,
    balance: toAmount(row.balanceAfter ?? row.balance),
    createdAt: formatDateTime(row.createdAt),
    orderNo: row.refId || undefined,
  }
}
