import type { Account } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { toBeijingClock, toBeijingInstant } from '@/charts/calendar/solarTerms'
import type { AppleBusinessType, AppleProductType } from '@/payments/apple/delivery'
import type { Order } from './order'

/** Something that is ordered but not sent: what it costs, and what the buyer gets for it. */
export interface OrderKind {
  /** Refuses what this person cannot buy. `price` is in yuan. */
  describe(targetId: string, user: Account): { title: string; cover?: string; price: number }
  deliver(order: Order): void
  /** Without it, the App Store does not sell this. */
  apple?: AppleListing
}

export interface AppleRules {
  required: boolean
  revision: string
  items: { id: string; text: string }[]
}

export interface AppleListing {
  businessType: AppleBusinessType
  productType: AppleProductType
  /** Where kinds share a business type, as joining a circle and staying in it do: whether this one is meant. */
  isMeant?(targetId: string, buyer: Account): boolean
  /** Where the App Store's product is named otherwise than an order's target. */
  describe?: OrderKind['describe']
  /** Refuses, before anything is paid, the record or the draft that the thing is bought for. */
  checkSubject?(wish: { buyerId: string; targetId: string; subjectId: string; draft: unknown }): Promise<void>
  /** A draft becomes the buyer's record when it has been paid for. */
  keepDraft?(draft: unknown, subjectId: string, userId: string): void
  /** What there is to choose from, for a page that asks before anybody has an account. */
  listOptions?(): object
  /** What the buyer agrees to first. */
  readRules?(targetId: string): AppleRules
  /** What the delivery is said to be for, when that is not the thing that was chosen. */
  nameTarget?(targetId: string, subjectId: string): string
}

const orderKinds = new Map<string, OrderKind>()

/** An area that sells something through orders says so, in a file that its `routes.ts` imports. */
export function addOrderKind(type: string, kind: OrderKind): void {
  orderKinds.set(type, kind)
}

export const listOrderKinds = () => [...orderKinds]

export function findOrderKind(type: string): OrderKind {
  const kind = orderKinds.get(type)
  if (!kind) throw new Refusal('该商品暂未开放购买')
  return kind
}

/** For a kind whose offers stand in a table. Refuses an id that the table does not have. */
export function findOffer<Offer>(offers: Record<string, Offer>, targetId: string): Offer {
  if (!Object.hasOwn(offers, targetId)) throw new Refusal('该商品暂未开放购买', 404, 404)
  return offers[targetId]
}

/** When something that was bought for so many months ends: late on its last day in Beijing. */
export function inMonths(months: number, from = new Date()): string {
  const { year, month, day } = toBeijingClock(from.getTime())
  return new Date(toBeijingInstant(year, month + months, day, 23, 59)).toISOString()
}

/** So many months behind the end of the last term, or from now. */
export const addTerm = (months: number, from = new Date().toISOString()) => ({
  from,
  until: inMonths(months, new Date(from)),
})
