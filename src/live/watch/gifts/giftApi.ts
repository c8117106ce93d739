import { path } from '@/core/server/path'
import { getJson, postJson, putForResult } from '@/core/server/requestClient'
import { type Sent, toId, toNumber } from '@/core/server/sent'
import type { SentGiftRecord } from '@/live/room/gifts/giftEvent'
import { isUnsettled, sendOnce } from '@/payments/sendOnce'
import type { GiftLimits, GiftSpendingPreference } from './spendingPreference'

export interface GiftSendResult {
  recordId: string
  totalCoin: number
  quantity: number
  record: SentGiftRecord | null
}

const wishToGive = (roomId: string, giftId: string) => `live-gift:${roomId}:${giftId}`

/** It has been sent, and may be paid already. */
export const isGiftUnsettled = (roomId: string, giftId: string) => isUnsettled(wishToGive(roomId, giftId))

/** The same gift to the same room keeps its key until the server has said what became of it. */
export async function sendLiveGift(roomId: string, giftId: string, quantity = 1): Promise<GiftSendResult> {
  const record = await sendOnce(wishToGive(roomId, giftId), (requestId) =>
    postJson<(SentGiftRecord & Sent<{ totalCoin: number }>) | null>(path`/live/rooms/${roomId}/gifts`, {
      giftId,
      quantity,
      idempotencyKey: `live-gift:${roomId}:${requestId.slice(0, 8)}:${requestId.slice(-10)}`,
    }),
  )
  return {
    recordId: toId(record?.id),
    totalCoin: toNumber(record?.totalCoin),
    quantity: toNumber(record?.quantity ?? quantity),
    record,
  }
}

type SentPreference = Sent<GiftSpendingPreference> | null

const preferencePath = '/live/gift-spending-preference'

const toPreference = (sent: SentPreference): GiftSpendingPreference => ({
  eligible: sent?.eligible === true,
  ineligibleReason: sent?.ineligibleReason ?? undefined,
  configured: sent?.configured === true,
  singleLimitCoin: toNumber(sent?.singleLimitCoin),
  dailyLimitCoin: toNumber(sent?.dailyLimitCoin),
  spentTodayCoin: toNumber(sent?.spentTodayCoin),
})

export const fetchGiftSpendingPreference = () => getJson<SentPreference>(preferencePath).then(toPreference)

export const saveGiftSpendingPreference = (limits: GiftLimits) =>
  putForResult<NonNullable<SentPreference>>(preferencePath, { ...limits, reminderEnabled: true }).then(
    toPreference,
  )
