import { toAmount } from '@/core/format'
import { getOpenPages, goBack, navigate, redirectPage } from '@/core/navigation/navigation'
import { path, toQuery } from '@/core/server/path'
import type { VoiceReturn } from '@/orders/paidServiceRoutes'

export interface PayingRequest {
  orderId: string
  /** Of `listPayMethodsOf`. */
  method: string
  /** Yuan. */
  amount: number
  /** Where the person goes on after paying, when that is not what the order's type says. */
  returnLiveRoomId?: string
  returnRecordId?: string
  returnVoice?: VoiceReturn
  /** Ordered together with this one, and paid after it. */
  next?: NextPayment[]
}

export interface NextPayment {
  orderId: string
  /** Yuan. */
  amount: number
}

/**
 * Takes a created order to its payment: the one way to pay for all areas. The paying page waits for the server's word,
 * finishes what the order is for, and leads on; `useGranted` tells a page that lies below it.
 */
export function openPaying(request: PayingRequest, { replace = false } = {}): void {
  const address = `/shop/paying?${writePayingQuery(request)}`
  if (replace) redirectPage(address)
  else navigate(address)
}

export const writePayingQuery = ({ orderId, method, amount, next = [], ...returns }: PayingRequest): string =>
  toQuery({
    orderId,
    method,
    amount,
    ...toReturnFields(returns),
    next: next.map((payment) => `${payment.orderId}:${payment.amount}`).join(),
  })

export const readNextPayments = (query = ''): NextPayment[] =>
  query
    .split(',')
    .filter(Boolean)
    .map((payment) => {
      const [orderId, amount] = payment.split(':')
      return { orderId, amount: toAmount(amount) }
    })

type Returns = Pick<PayingRequest, 'returnLiveRoomId' | 'returnRecordId' | 'returnVoice'>

/** For the query of the next page, which then leads the person on. */
export function toReturnFields({ returnLiveRoomId, returnRecordId, returnVoice = {} }: Returns) {
  const { scene, contextId, sectionId } = returnVoice
  const voice = scene &&
    contextId && {
      returnVoiceScene: scene,
      returnVoiceContextId: contextId,
      returnVoiceSectionId: sectionId,
    }
  return { returnLiveRoomId, returnRecordId, ...(voice || {}) }
}

/** Back into the room that lies below, or into it anew. */
export function returnToLive(roomId: string): void {
  if (getOpenPages().at(-2)?.path === 'pkg-live/watch/index') goBack()
  else redirectPage(path`/pkg-live/watch/index?id=${roomId}`)
}
