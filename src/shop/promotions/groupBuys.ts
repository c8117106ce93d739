import { type Amount, formatShopDateTime, toAmount } from '@/core/format'
import { type RawProduct, regularPrice } from '@/shop/products/products'

const minute = 60_000

interface RawMember {
  nickname?: string
  avatar?: string
  isLeader?: boolean
  joinedAt?: string
}

/** A group buy: one product at `groupPrice` once `minMembers` people have joined within `expireMinutes`. */
export interface RawGroupBuy {
  id?: string
  productId?: string
  product?: RawProduct
  groupPrice?: Amount
  minMembers?: number
  expireMinutes?: number
  joinedCount?: number
  _count?: { participants?: number }
  groups?: { groupId?: string; currentMembers?: number; members?: RawMember[] }[]
}

export interface RawParticipation {
  groupBuyId?: string
  groupBuy?: RawGroupBuy
  status?: string
  joinedCount?: number
  isLeader?: boolean
  /** When the group was opened; `joinedAt` is when this person came. */
  startedAt?: string
  joinedAt?: string
  createdAt?: string
}

export interface RawGroupResult {
  status?: string
  product?: RawProduct
  members?: RawMember[]
  minMembers?: number
  currentMembers?: number
  paidAt?: string
  refundedAt?: string
  refundAmount?: Amount
  orderId?: string
  groupId?: string
}

export interface GroupBuy {
  id: string
  title: string
  cover: string
  price: number
  originalPrice: number
  minMembers: number
  currentMembers: number
  /** Milliseconds until the end, counted from when the record was read. */
  endOffsetMs: number
  status: 'success' | 'ongoing'
}

export interface MyGroupBuy {
  id: string
  productId: string
  productName: string
  productCover: string
  price: number
  status: 'pending' | 'success' | 'failed'
  memberCount: number
  currentMembers: number
  minMembers: number
  endOffsetMs: number
  isOwner: boolean
}

export interface GroupBuyDetail {
  id: string
  title: string
  cover: string
  price: number
  originalPrice: number
  minMembers: number
  description: string
  rules: readonly string[]
  expireMinutes: number
}

export interface OpenGroup {
  id: string
  owner: { name: string; avatar: string }
  members: { name: string; avatar: string }[]
  currentMembers: number
  minMembers: number
  endOffsetMs: number
}

export interface GroupBuyZoneItem {
  id: string
  cover: string
  title: string
  need: number
  joined: number
  groupPrice: number
  originalPrice: number
}

export interface GroupBuySuccess {
  productCover: string
  productName: string
  price: number
  originalPrice: number | null
  savedAmount: number | null
  members: { name: string; avatar: string }[]
  paidAt: string
  orderId: string
}

export interface GroupBuyFailure {
  productCover: string
  productName: string
  price: number
  minMembers: number
  currentMembers: number
  members: { name: string; avatar: string }[]
  reason: 'timeout'
  failedAt: string
  refundAmount: number
  refundStatus: 'completed' | 'processing'
  orderId: string
  groupId: string
}

export const groupBuyRules = [
  '邀请好友参团，达到成团人数即拼团成功',
  '拼团成功后商家统一发货',
  '在有效期内未达成团人数，拼团失败，已付款项原路退回',
  '同一拼团活动每人限参与一次',
] as const

export function describeValidity(minutes: number): string {
  if (minutes <= 0) return ''
  return minutes % 60 ? `${minutes}分钟有效` : `${minutes / 60}小时有效`
}

const countJoined = ({ joinedCount, _count }: RawGroupBuy) => joinedCount ?? _count?.participants ?? 0

const untilEnd = (start: string | undefined, expireMinutes = 0) => {
  const startedAt = new Date(start ?? Date.now()).getTime() || Date.now()
  return Math.max(0, startedAt + expireMinutes * minute - Date.now())
}

const describe = (raw: RawGroupBuy) => ({
  id: raw.id ?? '',
  title: raw.product?.title || '拼团商品',
  cover: raw.product?.image ?? '',
  price: toAmount(raw.groupPrice),
  originalPrice: regularPrice(raw.product, raw.groupPrice),
  minMembers: raw.minMembers ?? 2,
})

export function toGroupBuy(raw: RawGroupBuy): GroupBuy {
  const common = describe(raw)
  const currentMembers = countJoined(raw)
  return {
    ...common,
    currentMembers,
    endOffsetMs: (raw.expireMinutes ?? 0) * minute,
    status: currentMembers >= common.minMembers ? 'success' : 'ongoing',
  }
}

const participationStatus: Partial<Record<string, MyGroupBuy['status']>> = {
  SUCCESS: 'success',
  REFUNDED: 'failed',
}

export function toMyGroupBuy(raw: RawParticipation): MyGroupBuy {
  const activity = describe(raw.groupBuy ?? {})
  const joined = raw.joinedCount ?? 0
  return {
    id: raw.groupBuyId ?? '',
    productId: raw.groupBuy?.productId ?? '',
    productName: activity.title,
    productCover: activity.cover,
    price: activity.price,
    status: participationStatus[raw.status ?? ''] ?? 'pending',
    memberCount: joined,
    currentMembers: joined,
    minMembers: activity.minMembers,
    endOffsetMs: untilEnd(raw.startedAt ?? raw.joinedAt ?? raw.createdAt, raw.groupBuy?.expireMinutes),
    isOwner: Boolean(raw.isLeader),
  }
}

export const toGroupBuyDetail = (raw: RawGroupBuy): GroupBuyDetail => ({
  ...describe(raw),
  description: raw.product?.intro ?? '',
  rules: groupBuyRules,
  expireMinutes: raw.expireMinutes ?? 0,
})

export const toOpenGroups = ({ groups = [], minMembers = 2, expireMinutes }: RawGroupBuy): OpenGroup[] =>
  groups.map(({ groupId = '', members = [], currentMembers }) => {
    const leader = members.find(({ isLeader }) => isLeader) ?? members[0]
    return {
      id: groupId,
      owner: { name: leader?.nickname || '团长', avatar: leader?.avatar ?? '' },
      members: members
        .filter((member) => member !== leader)
        .map(({ nickname, avatar }) => ({ name: nickname || '团员', avatar: avatar ?? '' })),
      currentMembers: currentMembers ?? members.length,
      minMembers,
      endOffsetMs: untilEnd(leader?.joinedAt, expireMinutes),
    }
  })

export const toGroupBuyZoneItem = (raw: RawGroupBuy): GroupBuyZoneItem => {
  const { id, cover, title, minMembers, price, originalPrice } = describe(raw)
  return { id, cover, title, need: minMembers, joined: countJoined(raw), groupPrice: price, originalPrice }
}

const membersOf = ({ members = [] }: RawGroupResult) =>
  members.map(({ nickname, avatar }) => ({ name: nickname ?? '', avatar: avatar ?? '' }))

export function toGroupBuySuccess(raw: RawGroupResult): GroupBuySuccess {
  const price = toAmount(raw.product?.price)
  const originalPrice = toAmount(raw.product?.originalPrice)
  const isCheaper = price > 0 && originalPrice > price
  return {
    productCover: raw.product?.image ?? '',
    productName: raw.product?.title ?? '',
    price,
    originalPrice: isCheaper ? originalPrice : null,
    savedAmount: isCheaper ? Math.round((originalPrice - price) * 100) / 100 : null,
    members: membersOf(raw),
    paidAt: formatShopDateTime(raw.paidAt),
    orderId: raw.orderId ?? '',
  }
}

export const toGroupBuyFailure = (raw: RawGroupResult): GroupBuyFailure => ({
  productCover: raw.product?.image ?? '',
  productName: raw.product?.title ?? '',
  price: toAmount(raw.product?.price),
  minMembers: raw.minMembers || 2,
  currentMembers: raw.currentMembers ?? 0,
  members: membersOf(raw),
  reason: 'timeout',
  failedAt: formatShopDateTime(raw.refundedAt),
  refundAmount: toAmount(raw.refundAmount),
  refundStatus: raw.refundedAt ? 'completed' : 'processing',
  orderId: raw.orderId ?? '',
  groupId: raw.groupId ?? '',
})
