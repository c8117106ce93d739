import {
  type Account,
  findAccount,
  merchantId,
  needUser,
  physicianId,
  teaMasterId,
} from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { shugu, tingsong } from '@server/base/authors'
import { daysAgo, keep } from '@server/base/records'
import { attendShop } from '@server/orders/afterSales/afterSales'
import type { Context } from 'hono'
import { type MerchantStatus, noShopText } from '@/business/merchant/office/shop'

/** A shop that has been opened. An application is none yet. */
export interface Shop {
  /** The account of its owner, as in a product's `merchantId`. */
  id: string
  shopName: string
  shopLogo: string
  shopIntro: string
  status: Extract<MerchantStatus, 'ACTIVE' | 'SUSPENDED' | 'CLOSED'>
  /** Who works there beside the owner. */
  staff: { userId: string; createdAt: string }[]
  openedAt: string
}

export function makeShop(ownerId: string, given: Partial<Shop> = {}): Shop {
  const { nickname: shopName = '', avatar: shopLogo = '', bio: shopIntro = '' } = findAccount(ownerId) ?? {}
  const terms = { status: 'ACTIVE' as const, openedAt: daysAgo(0) }
  return { id: ownerId, shopName, shopLogo, shopIntro, staff: [], ...terms, ...given }
}

export const shops = keep(() => [
  makeShop(merchantId, { openedAt: daysAgo(412), staff: [{ userId: physicianId, createdAt: daysAgo(96) }] }),
  makeShop(shugu.id, { openedAt: daysAgo(380) }),
  makeShop(tingsong.id, { openedAt: daysAgo(265) }),
  makeShop(teaMasterId, { shopName: '听泉茶室', openedAt: daysAgo(6) }),
])

/** How buyers are told whose goods they see; undefined for the platform's own. */
export function describeShop(id: string | null) {
  const { shopName, shopLogo } = shops.records.find((shop) => shop.id === id) ?? {}
  return id ? { id, shopName, shopLogo } : undefined
}

/** Who acts in a back office, and for which shop. */
export interface Seat {
  shop: Shop
  user: Account
  role: 'OWNER' | 'OPERATOR'
}

/** The shop that somebody owns, or else the one that they work in. */
export const findOwnShop = (userId: string) =>
  shops.records.find(({ id }) => id === userId) ??
  shops.records.find(({ staff }) => staff.some((member) => member.userId === userId))

/** The one check of every call of the back office. From the first such call on, the shop no longer acts by itself. */
export function needShop(c: Context): Seat {
  const user = needUser(c)
  const shop = findOwnShop(user.id)
  if (!shop) throw new Refusal(noShopText, 403, 403)
  attendShop(shop.id)
  return { shop, user, role: shop.id === user.id ? 'OWNER' : 'OPERATOR' }
}
