import { type Account, findAccount } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { findRights, grantRight, hasRight } from '@server/base/rights'
import { courses } from '@server/catalogue/courses'
import type { Order } from './orders'

/** Something that is ordered but not sent: what it costs, and what the buyer gets for it. */
export interface OrderKind {
  /** Refuses what this person cannot buy. `price` is in yuan. */
  describe(targetId: string, user: Account): { title: string; cover?: string; price: number }
  deliver(order: Order): void
}

const inMonths = (months: number, from = new Date()) =>
  new Date(from.getFullYear(), from.getMonth() + months, from.getDate(), 23, 59).toISOString()

/** A year in a circle; renewing early loses no day. */
function admitToCircle({ userId, targetId, id }: Order) {
  const ends = findRights(userId, 'CIRCLE', targetId).map(({ until = '' }) => until)
  const last = ends.sort().at(-1)
  grantRight({
    userId,
    kind: 'CIRCLE',
    targetId,
    refId: id,
    until: inMonths(12, last ? new Date(last) : undefined),
  })
}

interface Offer {
  title: string
  price: number
  months?: number
  minutes?: number
}

/** Refuses an id that the table does not have. */
function findOffer(offers: Record<string, Offer>, targetId: string): Offer {
  if (!Object.hasOwn(offers, targetId)) throw new Refusal('该商品暂未开放购买', 404, 404)
  return offers[targetId]
}

const memberPlans: Record<string, Offer> = {
  MONTHLY: { title: '书院会员 · 月卡', price: 28, months: 1 },
  QUARTERLY: { title: '书院会员 · 季卡', price: 78, months: 3 },
  YEARLY: { title: '书院会员 · 年卡', price: 268, months: 12 },
  LIFETIME: { title: '书院会员 · 终身', price: 998 },
}

const minutePacks: Record<string, Offer> = {
  T10: { title: '语音时长 10 分钟', price: 6, minutes: 10 },
  T60: { title: '语音时长 60 分钟', price: 30, minutes: 60 },
  T140: { title: '语音时长 140 分钟', price: 60, minutes: 140 },
}

const circleFee = 99

const orderKinds: Record<string, OrderKind> = {
  COURSE: {
    describe(targetId, user) {
      if (hasRight(user.id, 'COURSE', targetId)) throw new Refusal('你已购买此课程，可直接学习')
      const course = courses.records.find(({ id }) => id === targetId)
      if (!course) throw new Refusal('课程已下架', 404, 404)
      return course
    },
    deliver: ({ userId, targetId, id }) => grantRight({ userId, kind: 'COURSE', targetId, refId: id }),
  },
  CIRCLE_JOIN: {
    describe(targetId, user) {
      if (hasRight(user.id, 'CIRCLE', targetId)) throw new Refusal('你已是圈子成员')
      return { title: '加入圈子', price: circleFee }
    },
    deliver: admitToCircle,
  },
  CIRCLE_RENEW: {
    describe: () => ({ title: '圈子续费', price: circleFee }),
    deliver: admitToCircle,
  },
  MEMBER: {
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
  },
  VOICE_MINUTES: {
    describe: (targetId) => findOffer(minutePacks, targetId),
    deliver({ userId, targetId, subjectId = '', id, quantity }) {
      const minutes = (findOffer(minutePacks, targetId).minutes ?? 0) * quantity
      grantRight({ userId, kind: 'VOICE_MINUTES', targetId: subjectId, quantity: minutes, refId: id })
    },
  },
}

/** An area that sells something through orders says so here. */
export function addOrderKind(type: string, kind: OrderKind): void {
  orderKinds[type] = kind
}

export function findOrderKind(type: string): OrderKind {
  if (!Object.hasOwn(orderKinds, type)) throw new Refusal('该商品暂未开放购买')
  return orderKinds[type]
}

export const countMinutes = (userId: string) =>
  findRights(userId, 'VOICE_MINUTES').reduce((sum, { quantity = 0 }) => sum + quantity, 0)
