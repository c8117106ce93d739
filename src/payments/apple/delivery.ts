import type { GuestSession, LedgerScope } from '@/core/purchaseIdentity/guestIdentity'
import type { GrantedPurchase } from '@/payments/useGranted'

/** What can be bought through Apple. */
export type AppleBusinessType =
  | 'COURSE'
  | 'CIRCLE'
  | 'INSTITUTE_CONTENT'
  | 'SCHOOL_MEMBER'
  | 'YUNZHU_MEMBER'
  | 'YUNZHU_REPORT'
  | 'VOICE_MINUTES'
  | 'BOT_PACKAGE'
  | 'PRACTITIONER_PRO'

export type AppleProductType = 'CONSUMABLE' | 'NON_CONSUMABLE' | 'NON_RENEWING_SUBSCRIPTION'

export interface PurchaseFulfillment extends GrantedPurchase {
  businessType: AppleBusinessType
  granted: true
  subjectId?: string
}

/** The server has checked Apple's transaction and given the right. */
export interface DirectDeliveryResult {
  success: true
  intentId: string
  accountReference: string
  ownerUserId: string
  productType: AppleProductType
  mappingRevision: string
  transactionId: string
  productId: string
  fulfillment: PurchaseFulfillment
  environment: 'Production' | 'Sandbox'
  ledgerScope: LedgerScope
  guestSession?: GuestSession
  guestSessionPending?: boolean
  /** A step on this device is still open, and the message says which; the right is there all the same. */
  followUpPending?: boolean
  followUpMessage?: string
}

/** The one component that sells through Apple: `AppleDirectPurchase`. */
export interface AppleDirectPurchaseProps {
  businessType: AppleBusinessType
  targetId: string
  /** The chart record of a report, or the report whose voice minutes these are. */
  subjectId?: string
  /** Sent with the quote of a report. */
  reportDraft?: unknown
  title?: string
  /** False still shows prices, and still finds and restores what was bought. */
  purchaseAllowed?: boolean
  purchaseBlockedReason?: string
  /** `@granted`: what the page does with the right that is there now. When that fails, the person can ask for it again. */
  onGranted?: (result: DirectDeliveryResult) => unknown
}
