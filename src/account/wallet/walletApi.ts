import { readMoney } from '@/core/format'
import { failureText } from '@/core/server/apiAnswer'
import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { getJson, getRecord, postForResult, postJson } from '@/core/server/requestClient'
import { payingApi } from '@/payments/payingApi'
import { sendOnce } from '@/payments/sendOnce'
import {
  normalizeWalletTransaction,
  type RechargeConfig,
  type ServerTier,
  type ServerTransaction,
  type ServerWallet,
  type TransactionPage,
  toRechargeTier,
  toWalletSummary,
} from './wallet'
import {
  type PayoutAccount,
  type PayoutMethod,
  readPayoutMethod,
  toWithdrawInfo,
  type WithdrawalPage,
  type WithdrawInfo,
  type WithdrawResult,
} from './withdrawal'

export interface RechargeOrder {
  orderNo?: string
  amountRmb?: number
  /** Opens its payment at WeChat. */
  mwebUrl?: string
}

export interface TransactionQuery {
  page?: number
  pageSize?: number
  type?: string
  /** Such as "2026-06". */
  month?: string
}

export interface TransferConfirmation {
  needConfirm: boolean
  packageInfo?: string
}

export const walletApi = {
  getWallet: async () => toWalletSummary(await getRecord<ServerWallet>('/users/wallet/balance')),

  async getTransactions({ page, pageSize, type, month }: TransactionQuery = {}): Promise<TransactionPage> {
    const filters = (type ? path`&type=${type}` : '') + (month ? path`&month=${month}` : '')
    const answer = await getJson(
      path`/users/wallet/transactions?page=${page || 1}&pageSize=${pageSize || 20}` + filters,
    )
    const list = listIn<ServerTransaction>(answer, 'transactions').map(normalizeWalletTransaction)
    return { list, total: Number(Object(answer).total ?? list.length) }
  },

  // ---------- Buying coins ----------

  getRechargeOptions: async () =>
    listIn<ServerTier>(await getJson('/users/wallet/recharge-options')).map(toRechargeTier),

  async getRechargeConfig(): Promise<RechargeConfig> {
    const answer = await getRecord('/users/wallet/recharge-config')
    const coinRate = readMoney(answer.coinRate)
    if (!coinRate) throw new Error('充值汇率配置异常，请稍后重试')
    return { options: listIn<ServerTier>(answer.tiers).map(toRechargeTier), coinRate }
  },

  rechargeWechat: (amountCoin: number, { openid, channel }: { openid?: string; channel?: string } = {}) =>
    postJson('/shop/recharge/jsapi', {
      amountCoin,
      openid: openid || undefined,
      channel: channel || undefined,
    }),

  rechargeWechatH5: (amountCoin: number) => postJson<RechargeOrder>('/shop/recharge/h5', { amountCoin }),

  getRechargePaymentStatus: payingApi.fetchRechargeStatus,

  // ---------- Income ----------

  getWithdrawInfo: async () =>
    toWithdrawInfo(await getRecord<Partial<WithdrawInfo>>('/users/wallet/withdraw-info')),

  convertToCoin: (amountRmb: number) =>
    sendOnce(`convert-to-coin:${amountRmb}`, (requestId) =>
      postForResult<{ amountCoin: number; duplicate?: boolean }>('/users/wallet/convert-to-coin', {
        amountRmb,
        requestId,
      }),
    ),

  /** Never rejects. The payment password has just been verified. */
  async withdraw(amount: number, method: PayoutMethod, account: PayoutAccount): Promise<WithdrawResult> {
    try {
      const answer = Object(
        await sendOnce(`withdraw:${amount}`, (requestId) =>
          postJson('/users/wallet/withdraw', { amount, method, account, requestId }),
        ),
      )
      return {
        success: true,
        message: '提现申请已提交',
        duplicate: answer.duplicate === true,
        method: readPayoutMethod(answer.payMethod) ?? method,
        amount: readMoney(answer.amount),
        fee: readMoney(answer.fee),
        taxAmount: readMoney(answer.taxAmount),
        actualAmount: readMoney(answer.actualAmount),
      }
    } catch (error) {
      return { success: false, message: failureText(error, '提现失败') }
    }
  },

  getMyWithdrawals: (page = 1, pageSize = 20) =>
    getJson<WithdrawalPage>(path`/users/wallet/withdrawals?page=${page}&pageSize=${pageSize}`),

  getTransferConfirm: (withdrawalId: string) =>
    getRecord<TransferConfirmation>(path`/payout/my/${withdrawalId}/confirm`),

  /** Only WeChat's mini-program can. */
  confirmWechatTransfer: async (_packageInfo?: string) => ({
    success: false,
    message: '请在微信小程序内打开并确认收款',
  }),
}
