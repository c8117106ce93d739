import { needUser } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { findTermEnd, grantRight, type Right } from '@server/base/rights'
import type { Order } from '@server/orders/order'
import { addOrderKind, addTerm, findOffer } from '@server/orders/orderKinds'
import { Hono } from 'hono'
import { type AssistantMembership, currentRuleVersion, type MembershipPlan } from '@/agents/voice/offers'

const plansByKey: Record<string, Omit<MembershipPlan, 'key'>> = {
  MONTHLY: { label: '月会员', months: 1, priceYuan: 68 },
  QUARTERLY: { label: '季会员', months: 3, priceYuan: 188 },
  YEARLY: { label: '年会员', months: 12, priceYuan: 598 },
}

export const membershipPlans = Object.entries(plansByKey).map(([key, plan]) => ({ key, ...plan }))

/** Of the monthly plan; the longer ones have no limit. */
export const monthlyVoiceMinutes = 300

const offer = { ruleVersion: currentRuleVersion, plans: membershipPlans }

/** Until when somebody is a member of the chart tools; undefined for who is none. */
export const findMembershipEnd = (userId: string) => findTermEnd(userId, 'YUNZHU_MEMBER')

/** What a member has during a term. Without `minutes`, the voice has no limit. */
export const listMemberRights = (term: Omit<Right, 'kind'>, minutes?: number): Right[] => [
  { ...term, kind: 'YUNZHU_MEMBER' },
  { ...term, kind: 'VOICE_MINUTES', quantity: minutes, refId: `${term.refId}:minutes` },
]

/** Adds a plan of so many months to the buyer's membership. The rights' references begin with the order's id. */
export function grantMembership({ userId, id, quantity }: Order, months: number): void {
  const term = { userId, targetId: '', refId: id, ...addTerm(months * quantity, findMembershipEnd(userId)) }
  listMemberRights(term, months === 1 ? monthlyVoiceMinutes * quantity : undefined).forEach(grantRight)
}

addOrderKind('YUNZHU_MEMBER', {
  describe(planKey) {
    const { label, priceYuan } = findOffer(plansByKey, planKey)
    return { title: `排盘工具会员 · ${label}`, price: priceYuan }
  },
  deliver: (order) => grantMembership(order, findOffer(plansByKey, order.targetId).months),
  apple: {
    businessType: 'YUNZHU_MEMBER',
    productType: 'NON_RENEWING_SUBSCRIPTION',
    listOptions: () => offer,
  },
})

export const routes = new Hono()

routes.get('/voice/yunzhu-member', (c) => {
  const expireAt = findMembershipEnd(needUser(c).id)
  const membership: AssistantMembership = { ...offer, active: Boolean(expireAt), expireAt }
  return c.json(success(membership))
})
