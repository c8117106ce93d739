import { findAccount } from '@server/base/accounts'
import { addOrderKind, findOffer, inMonths } from '@server/orders/orderKinds'

const memberPlans: Record<string, { title: string; price: number; months?: number }> = {
  MONTHLY: { title: '书院会员 · 月卡', price: 28, months: 1 },
  QUARTERLY: { title: '书院会员 · 季卡', price: 78, months: 3 },
  YEARLY: { title: '书院会员 · 年卡', price: 268, months: 12 },
  LIFETIME: { title: '书院会员 · 终身', price: 998 },
}

addOrderKind('MEMBER', {
  describe: (targetId) => findOffer(memberPlans, targetId),
  deliver({ userId, targetId }) {
    const { months } = findOffer(memberPlans, targetId)
    const account = findAccount(userId)!
    const end = new Date(account.memberExpire ?? 0)
    Object.assign(account, {
      memberLevel: targetId,
      memberExpire: months ? inMonths(months, end > new Date() ? end : undefined) : null,
    })
  },
  apple: { businessType: 'SCHOOL_MEMBER', productType: 'NON_RENEWING_SUBSCRIPTION' },
})
