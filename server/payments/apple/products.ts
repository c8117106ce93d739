import type { Account } from '@server/base/accounts'
import { hasRight } from '@server/base/rights'
import { findOrderKind } from '@server/orders/orderKinds'
import { coinTiers } from '@server/payments/coins'
import type { AppleBusinessType, AppleProductType } from '@/payments/apple/delivery'

export interface AppleOffer {
  productId: string
  title: string
  /** Yuan. */
  price: number
}

/** Coins cost the same as elsewhere, but Apple's packs have no gift in them. */
export const coinOffers = coinTiers.map(({ amountCoin, amountRmb }) => ({
  productId: `modeng.coins.${amountCoin}`,
  amountCoin,
  popular: amountCoin === 300,
  title: `${amountCoin} 国学币`,
  price: amountRmb,
}))

/** What is sold through Apple, and as which kind of order it is delivered. Without one, it is not for sale yet. */
const directKinds: Record<AppleBusinessType, { type: string; productType: AppleProductType }> = {
  COURSE: { type: 'COURSE', productType: 'NON_CONSUMABLE' },
  CIRCLE: { type: 'CIRCLE_JOIN', productType: 'NON_RENEWING_SUBSCRIPTION' },
  INSTITUTE_CONTENT: { type: 'INSTITUTE_CONTENT', productType: 'NON_CONSUMABLE' },
  SCHOOL_MEMBER: { type: 'MEMBER', productType: 'NON_RENEWING_SUBSCRIPTION' },
  YUNZHU_MEMBER: { type: 'YUNZHU_MEMBER', productType: 'NON_RENEWING_SUBSCRIPTION' },
  YUNZHU_REPORT: { type: 'YUNZHU_REPORT', productType: 'CONSUMABLE' },
  VOICE_MINUTES: { type: 'VOICE_MINUTES', productType: 'CONSUMABLE' },
  BOT_PACKAGE: { type: 'BOT_PACKAGE', productType: 'CONSUMABLE' },
  PRACTITIONER_PRO: { type: 'PRACTITIONER_PRO', productType: 'NON_RENEWING_SUBSCRIPTION' },
}

export interface DirectOffer extends AppleOffer {
  businessType: AppleBusinessType
  targetId: string
  productType: AppleProductType
  cover: string
  /** The kind of order that delivers it. */
  orderType: string
}

const visitor = { id: '' } as Account

/** Refuses what this person cannot buy; for a visitor it only tells the price. */
export function findDirectOffer(businessType: string, targetId: string, buyer = visitor): DirectOffer {
  const kind = directKinds[businessType as AppleBusinessType]
  const isRenewal = businessType === 'CIRCLE' && hasRight(buyer.id, 'CIRCLE', targetId)
  const orderType = isRenewal ? 'CIRCLE_RENEW' : (kind?.type ?? '')
  const { title, price, cover = '' } = findOrderKind(orderType).describe(targetId, buyer)
  return {
    productId: `modeng.${businessType}.${targetId}`,
    businessType: businessType as AppleBusinessType,
    targetId,
    productType: kind.productType,
    title,
    price,
    cover,
    orderType,
  }
}

/** Undefined for what the App Store does not have. */
export function findAppleOffer(productId: string): AppleOffer | undefined {
  const [, businessType, ...targetId] = productId.split('.')
  try {
    return (
      coinOffers.find((offer) => offer.productId === productId) ??
      findDirectOffer(businessType, targetId.join('.'))
    )
  } catch {
    return undefined
  }
}
