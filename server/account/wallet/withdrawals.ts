import { spendPasswordProof } from '@server/account/security/paymentPassword'
import { classicistId, needUser, practitionerId, readerId } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { later, waitForReview } from '@server/base/later'
import { book, sowLedger } from '@server/base/ledger'
import { notify } from '@server/base/notify'
import { addPersonalData } from '@server/base/personalData'
import { needRequestId, readBody, readText, readWhole } from '@server/base/readBody'
import { daysAgo, keep } from '@server/base/records'
import { reckonIncome } from '@server/orders/afterSales/refundable'
import { addCoins, coinRate } from '@server/payments/coins'
import { Hono } from 'hono'
import {
  billWithdrawal,
  findAmountFault,
  isAccountComplete,
  type PayoutMethod,
  payoutFields,
  type SavedPayoutAccount,
  type WithdrawalRecord,
  type WithdrawInfo,
} from '@/account/wallet/withdrawal'
import { formatBill, formatPrice } from '@/core/format'

const rules = {
  minWithdraw: 10,
  maxWithdraw: 50_000,
  feeRate: 0.006,
  minFee: 1,
  taxEnabled: false,
  taxRate: 0,
}

/** Income that has left, as cash or as coins. */
interface Withdrawal extends WithdrawalRecord {
  userId: string
  requestId?: string
  account?: SavedPayoutAccount
}

sowLedger(readerId, 'income', [[20, 128.5, 'earning', '推荐课程奖励']])
sowLedger(classicistId, 'income', [[12, 3260, 'earning', '课程分成']])
sowLedger(practitionerId, 'income', [
  [70, 5640.4, 'earning', '课程分成'],
  [64, -5000, 'withdraw', '提现'],
  [31, -2000, 'withdraw', '提现'],
  [30, 2000, 'withdraw_refund', '提现退回'],
  [29, -2000, 'withdraw', '提现'],
  [6, 2260, 'earning', '付费问答'],
])

const past = (
  days: number,
  amount: number,
  account: SavedPayoutAccount,
  reviewNote?: string,
): Withdrawal => ({
  id: `W${days}`,
  userId: practitionerId,
  ...billWithdrawal(amount, rules),
  payMethod: account.method.toUpperCase(),
  account,
  status: reviewNote ? 'REJECTED' : 'PAID',
  reviewNote,
  createdAt: daysAgo(days),
})

const alipay: SavedPayoutAccount = { method: 'alipay', alipayAccount: '13800000002', alipayName: '沈砚秋' }

/** The newest first. */
const withdrawals = keep(() => [
  past(29, 2000, alipay),
  past(31, 2000, { method: 'wechat', realName: '沈砚秋' }, '微信账号未完成实名认证，款项已退回可提现余额'),
  past(64, 5000, alipay),
])

const listOwn = (id: string) => withdrawals.records.filter(({ userId }) => userId === id)

function describeIncome(userId: string): WithdrawInfo {
  const used = listOwn(userId).flatMap(({ account }) => account ?? [])
  const savedAccounts = used.filter(
    (account) => account === used.find(({ method }) => method === account.method),
  )
  const { available: availableBalance, pending: pendingBalance } = reckonIncome(userId)
  return { ...rules, availableBalance, pendingBalance, savedAccounts }
}

/** Takes the money at once, so that it cannot be asked for twice. */
function takeIncome(given: Omit<Withdrawal, 'id' | 'createdAt'>, description: string): Withdrawal {
  const withdrawal = { ...given, id: crypto.randomUUID(), createdAt: daysAgo(0) }
  const { userId, amount, id: refId } = withdrawal
  book({ userId, currency: 'income', amount: -amount, scene: 'withdraw', description, refId })
  withdrawals.records.unshift(withdrawal)
  return withdrawal
}

/** At WeChat the receiver confirms the transfer; here they do so a minute later. */
function payOut(withdrawal: Withdrawal): void {
  const needConfirm = withdrawal.payMethod === 'WECHAT'
  Object.assign(withdrawal, { status: needConfirm ? 'TRANSFERRING' : 'APPROVED', needConfirm })
  later(`提现 ${formatPrice(withdrawal.amount)} 到账`, () => {
    Object.assign(withdrawal, { status: 'PAID', needConfirm: false })
    notify(withdrawal.userId, {
      type: 'EARNING',
      targetType: 'WITHDRAWAL',
      title: '提现已到账',
      content: `${formatBill(withdrawal.actualAmount)} 已转入你的收款账户。`,
    })
  })
}

function review(withdrawal: Withdrawal): void {
  const { id, userId, amount } = withdrawal
  waitForReview({
    id: `withdrawal-${id}`,
    targetType: 'WITHDRAWAL',
    title: `${formatPrice(amount)} 的提现申请`,
    userId,
    approve: () => payOut(withdrawal),
    refuse(reviewNote) {
      Object.assign(withdrawal, { status: 'REJECTED', reviewNote })
      book({
        userId,
        currency: 'income',
        amount,
        scene: 'withdraw_refund',
        description: '提现退回',
        refId: id,
      })
    },
  })
}

function readAccount(body: Record<string, unknown>): SavedPayoutAccount {
  const method = readText(body.method) as PayoutMethod
  if (!Object.hasOwn(payoutFields, method)) throw new Refusal('请选择收款方式')
  const fields = payoutFields[method].map((field) => [field, readText(Object(body.account)[field])])
  return { ...Object.fromEntries(fields), method }
}

const describe = ({ userId, requestId, account, ...shown }: Withdrawal): WithdrawalRecord => shown

addPersonalData('orders', 'withdrawals', { read: (userId) => listOwn(userId).map(describe) })

export const routes = new Hono()

routes.get('/users/wallet/withdraw-info', (c) => c.json(success(describeIncome(needUser(c).id))))

routes.post('/users/wallet/withdraw', async (c) => {
  const userId = needUser(c).id
  const body = await readBody(c)
  const requestId = needRequestId(body)
  const known = listOwn(userId).find((one) => one.requestId === requestId)
  if (known) return c.json(success({ ...describe(known), duplicate: true }))

  spendPasswordProof(c)
  const fault = findAmountFault(readText(body.amount), describeIncome(userId))
  if (fault) throw new Refusal(fault)
  const amount = Number(body.amount)
  const account = readAccount(body)
  if (!isAccountComplete(account.method, account, amount)) throw new Refusal('请填写完整的收款信息')
  if (account.method === 'wechat' && !needUser(c).identities.wechat)
    throw new Refusal('你还没有绑定微信，请先绑定，或换一种收款方式')
  const payMethod = account.method.toUpperCase()
  const withdrawal = takeIncome(
    { ...billWithdrawal(amount, rules), userId, requestId, account, payMethod, status: 'PENDING' },
    '提现',
  )
  review(withdrawal)
  return c.json(success(describe(withdrawal)))
})

routes.post('/users/wallet/convert-to-coin', async (c) => {
  const userId = needUser(c).id
  const body = await readBody(c)
  const requestId = needRequestId(body)
  const known = listOwn(userId).find((one) => one.requestId === requestId)
  if (known) return c.json(success({ amountCoin: known.amount * coinRate, duplicate: true }))

  const amount = readWhole(readText(body.amountRmb), 1, Number.MAX_SAFE_INTEGER)
  if (!amount) throw new Refusal('请输入正整数金额（元）')
  if (amount > reckonIncome(userId).available) throw new Refusal('超出可提现余额')
  const description = '收益转国学币'
  const bill = { amount, fee: 0, taxAmount: 0, actualAmount: amount }
  const { id } = takeIncome(
    { ...bill, userId, requestId, payMethod: '国学币', status: 'CONVERTED' },
    description,
  )
  addCoins(userId, amount * coinRate, { scene: 'income_transfer', description, refId: id })
  return c.json(success({ amountCoin: amount * coinRate }))
})

routes.get('/users/wallet/withdrawals', (c) => {
  const { items, total } = cutPage(c, listOwn(needUser(c).id))
  return c.json(success({ list: items.map(describe), total }))
})

routes.get('/payout/my/:id/confirm', (c) => {
  const withdrawal = listOwn(needUser(c).id).find(({ id }) => id === c.req.param('id'))
  if (!withdrawal) throw new Refusal('提现记录不存在', 404, 404)
  const { id, needConfirm = false } = withdrawal
  return c.json(success({ needConfirm, packageInfo: needConfirm ? id : undefined }))
})
