import { grantMembership, listMemberRights } from '@server/agents/voice/membership'
import { Refusal } from '@server/base/answers'
import { practitionerId } from '@server/base/people'
import { daysAgo } from '@server/base/records'
import { findTermEnd, grantRight, sowRights, withdrawRights } from '@server/base/rights'
import { addOrderKind, addTerm, findOffer } from '@server/orders/orderKinds'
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

sowRights(() => {
  const year = { userId: practitionerId, targetId: '', until: daysAgo(-218), refId: 'practitioner-year' }
  return [{ ...year, kind, refId: `${year.refId}:pro` }, ...listMemberRights(year)]
})

const findEnd = (userId: string) => findTermEnd(userId, kind)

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
    const term = addTerm(months * quantity, findEnd(userId))
    grantRight({ userId, kind, targetId: '', ...term, refId: `${id}:pro` })
    grantMembership(order, months)
  },
  apple: {
    businessType: kind,
    productType: 'NON_RENEWING_SUBSCRIPTION',
    listOptions: () => ({ plans: proPlans }),
  },
})

onOrderUndone(({ id, type }) => {
  if (type === kind) withdrawRights(id)
})
