import { grantMembership } from '@server/agents/voice/membership'
import { Refusal } from '@server/base/answers'
import { practitionerId } from '@server/base/people'
import { daysAgo } from '@server/base/records'
import { findRights, grantRight, rights, sowRights } from '@server/base/rights'
import { addOrderKind, findOffer, inMonths } from '@server/orders/orderKinds'
import { onOrderUndone } from '@server/orders/orders'
import { countDaysUntil } from '@/core/format'
import type { PractitionerProPlan, ProStanding } from '@/workspace/practitioner/practitioner'

const kind = 'PRACTITIONER_PRO'

const plansByKey: Record<string, Omit<PractitionerProPlan, 'key'>> = {
  practitioner_pro_monthly: { label: '月卡', months: 1, priceYuan: 98 },
  practitioner_pro_quarterly: { label: '季卡', months: 3, priceYuan: 268 },
  practitioner_pro_yearly: { label: '年卡', months: 12, priceYuan: 898 },
}

export const proPlans = Object.entries(plansByKey).map(([key, plan]) => ({ key, ...plan }))

// Bought before the membership came to include the chart tools.
sowRights(() => [
  { userId: practitionerId, kind, targetId: '', until: daysAgo(-218), refId: 'pro:practitioner' },
])

const findEnd = (userId: string) =>
  findRights(userId, kind)
    .map(({ until }) => until)
    .sort()
    .at(-1)

export const isPro = (userId: string) => Boolean(findEnd(userId))

/** `what` is what only members may do. */
export function needPro(userId: string, what: string): void {
  if (!isPro(userId)) throw new Refusal(`${what}是工作台会员专属，开通后即可使用`, 403, 403)
}

export function describeStanding(userId: string): ProStanding {
  const expireAt = findEnd(userId)
  const offer = { price: proPlans[0].priceYuan, period: '月' }
  return { isPro: Boolean(expireAt), expireAt, daysLeft: countDaysUntil(expireAt), ...offer }
}

addOrderKind(kind, {
  describe(planKey) {
    const { label, priceYuan } = findOffer(plansByKey, planKey)
    return { title: `工作台会员 · ${label}`, price: priceYuan }
  },
  deliver(order) {
    const { userId, targetId, id, quantity } = order
    const { months } = findOffer(plansByKey, targetId)
    const until = inMonths(months * quantity, new Date(findEnd(userId) ?? Date.now()))
    grantRight({ userId, kind, targetId: '', until, refId: `${id}:pro` })
    grantMembership(order, months)
  },
  apple: {
    businessType: kind,
    productType: 'NON_RENEWING_SUBSCRIPTION',
    listOptions: () => ({ plans: proPlans }),
  },
})

onOrderUndone(({ id, type }) => {
  if (type === kind)
    rights.records = rights.records.filter(({ refId }) => refId !== id && !refId.startsWith(`${id}:`))
})
