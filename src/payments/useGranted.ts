import { type MaybeRefOrGetter, toValue } from 'vue'
import { createEvent } from '@/platform/events'

/** Something that has been paid for and now belongs to the person. */
export interface GrantedPurchase {
  /** "COURSE", "CIRCLE", "VOICE_MINUTES" …: what it is, not how it was paid. */
  businessType: string
  targetId: string
  orderId: string
}

const purchaseGranted = createEvent<GrantedPurchase>()

/** For whatever ends a purchase: the server has given the right. */
export const tellGranted = (purchase: GrantedPurchase) => purchaseGranted.emit(purchase)

/**
 * Tells a page that what it shows has been bought, wherever in the app that happened, so that it reads it again:
 *
 *     useGranted('COURSE', () => courseId, load)
 */
export function useGranted(
  businessType: string,
  targetId: MaybeRefOrGetter<string>,
  onGranted: (purchase: GrantedPurchase) => unknown,
): void {
  purchaseGranted.on((purchase) => {
    if (purchase.businessType === businessType && purchase.targetId === toValue(targetId)) onGranted(purchase)
  })
}
