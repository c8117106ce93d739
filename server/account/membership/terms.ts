import {
  type Account,
  classicistId,
  findAccount,
  isMember,
  memberId,
  practitionerId,
} from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { toBeijingDate } from '@server/base/beijingTime'
import { notify } from '@server/base/notify'
import { addPersonalData } from '@server/base/personalData'
import { daysAgo, keep } from '@server/base/records'
import { onRightsMoved } from '@server/base/rights'
import { addOrderKind, findOffer, inMonths } from '@server/orders/orderKinds'
import { onOrderUndone } from '@server/orders/orders'
import type { ServerMemberPurchase } from '@/account/membership/membership'
import { countDaysUntil } from '@/core/format'
import { memberPlans } from './plans'

/** One stretch of membership, bought or given. The account holds where they all end. */
interface Term extends ServerMemberPurchase {
  userId: string
  /** Milliseconds; none for a lifetime. */
  length?: number
}

const past = (userId: string, memberType: string, days: number): Term => ({
  id: `${userId}-${days}`,
  userId,
  memberType,
  amount: memberPlans[memberType].price,
  paidAt: daysAgo(days),
  expireAt: memberType === 'MONTHLY' ? daysAgo(days - 30) : (findAccount(userId)?.memberExpire ?? null),
})

export const terms = keep((): Term[] => [
  past(memberId, 'MONTHLY', 131),
  past(memberId, 'YEARLY', 96),
  past(practitionerId, 'LIFETIME', 380),
  past(classicistId, 'LIFETIME', 402),
])

export const listTerms = (userId: string) => terms.records.filter((term) => term.userId === userId).reverse()

addPersonalData('orders', 'memberships', { read: listTerms })

export function refuseLifetimeMember({ memberLevel }: Account): void {
  if (memberLevel === 'LIFETIME') throw new Refusal('你已是终身会员，无需再次开通')
}

/** Where a new stretch begins: nobody loses days by renewing early. */
const findEnd = (account: Account) =>
  isMember(account) && account.memberExpire ? new Date(account.memberExpire) : new Date()

/** Answers the new end. */
function extend(account: Account, level: string, length?: number): string | null {
  if (account.memberLevel === 'LIFETIME') return null
  account.memberExpire = length ? new Date(findEnd(account).getTime() + length).toISOString() : null
  account.memberLevel = level
  return account.memberExpire
}

function addTerm(
  account: Account,
  term: Omit<Term, 'userId' | 'paidAt' | 'expireAt'>,
  level = term.memberType,
) {
  const expireAt = extend(account, level, term.length)
  terms.records.push({ ...term, userId: account.id, paidAt: daysAgo(0), expireAt })
  notify(account.id, {
    type: 'ENTITLEMENT',
    title: '书院会员已开通',
    content: `文字AI伴读不限量，${expireAt ? `有效期至 ${toBeijingDate(expireAt)}` : '永久有效'}。`,
    targetType: 'MEMBER',
    targetId: term.id,
  })
}

/** A member keeps their level. */
export function giveMemberDays(account: Account, days: number, id: string, paymentLabel: string): void {
  const term = { id, memberType: 'TRIAL', amount: 0, paymentLabel, length: days * 86_400_000 }
  addTerm(account, term, isMember(account) ? account.memberLevel : 'MONTHLY')
}

addOrderKind('MEMBER', {
  describe(level, user) {
    const { term, price } = findOffer(memberPlans, level)
    refuseLifetimeMember(user)
    return { title: `书院会员 · ${term}`, price }
  },
  deliver({ id, userId, targetId, payAmount }) {
    const account = findAccount(userId)!
    const { months } = findOffer(memberPlans, targetId)
    const from = findEnd(account)
    const length = months && Date.parse(inMonths(months, from)) - from.getTime()
    addTerm(account, { id, memberType: targetId, amount: payAmount, length })
  },
  apple: { businessType: 'SCHOOL_MEMBER', productType: 'NON_RENEWING_SUBSCRIPTION' },
})

onOrderUndone(({ id }) => {
  const term = terms.records.find((one) => one.id === id && !one.refundedAt)
  if (!term) return
  term.refundedAt = daysAgo(0)
  const account = findAccount(term.userId)!
  const last = listTerms(account.id).find(
    ({ refundedAt, memberType }) => !refundedAt && memberType !== 'TRIAL',
  )
  if (account.memberExpire && term.length)
    extend(account, last?.memberType ?? account.memberLevel, -term.length)
  else
    Object.assign(account, { memberLevel: last?.memberType ?? 'NONE', memberExpire: last?.expireAt ?? null })
  if (!last && !isMember(account)) Object.assign(account, { memberLevel: 'NONE', memberExpire: null })
})

onRightsMoved((fromId, toId) => {
  const [guest, account] = [findAccount(fromId)!, findAccount(toId)!]
  for (const term of listTerms(fromId)) term.userId = toId
  if (!isMember(guest)) return
  extend(
    account,
    guest.memberLevel,
    guest.memberExpire ? Date.parse(guest.memberExpire) - Date.now() : undefined,
  )
  Object.assign(guest, { memberLevel: 'NONE', memberExpire: null })
})

export const describeMembership = (account: Account) => ({
  memberLevel: account.memberLevel,
  memberExpire: account.memberExpire,
  isActive: isMember(account),
  remainingDays: account.memberLevel === 'LIFETIME' ? -1 : countDaysUntil(account.memberExpire),
  autoRenew: false,
})
