import { toId } from '@/core/server/sent'
import { parseLiveGiftMessage, validGiftQuantity } from '@/live/room/groupMessages'
import type { LiveGift } from '@/live/service/watchRecords'
import type { SdkMessage } from '@/platform/chat/chatService'

const giftLevels = ['BASIC', 'MID', 'HIGH', 'TOP'] as const
export type GiftLevel = (typeof giftLevels)[number]

/** One gift to show, whichever way the page has heard of it. */
export interface GiftEvent {
  recordId: string
  roomId: string
  userId: string
  userName: string
  avatar: string
  giftId: string
  giftName: string
  icon: string
  level: GiftLevel
  /** 1 is a light effect, 2 a combo. */
  tier: 1 | 2
  quantity: number
  /** In milliseconds. */
  at: number
  source: 'response' | 'broadcast'
}

type GiftLook = Pick<LiveGift, 'name' | 'icon' | 'level'>

export interface GiftEventContext {
  /** The room that the page shows now. */
  roomId: string
  lookupGift?(giftId: string): GiftLook | undefined
  selfUserId: string
}

/** What the server answers to a gift. */
export interface SentGiftRecord {
  id?: string | number | null
  quantity?: number | string | null
  giftId?: string | number | null
  liveRoomId?: string | null
  userId?: string | null
  createdAt?: string | null
  user?: { avatar?: string | null } | null
  gift?: { [Field in keyof GiftLook]?: string | null } | null
}

const normalizeGiftLevel = (sent?: string): GiftLevel =>
  giftLevels.find((level) => level === String(sent).toUpperCase()) ?? 'BASIC'

const giftTierOf = (level: GiftLevel) => (level === 'BASIC' ? 1 : 2)

/** What the notice does not say of the gift is taken from the catalogue. */
function describeGift(giftId: string, said: SentGiftRecord['gift'], { lookupGift }: GiftEventContext) {
  const known = giftId ? lookupGift?.(giftId) : undefined
  const level = normalizeGiftLevel(said?.level ?? known?.level)
  return {
    giftId,
    giftName: said?.name || known?.name || '心意',
    icon: said?.icon || known?.icon || '',
    level,
    tier: giftTierOf(level),
  } as const
}

export function giftEventFromResponse(
  record: SentGiftRecord | null | undefined,
  context: GiftEventContext,
): GiftEvent | undefined {
  const [recordId, quantity] = [toId(record?.id), validGiftQuantity(record?.quantity)]
  if (!record || !recordId || !quantity) return
  return {
    ...describeGift(toId(record.giftId), record.gift, context),
    recordId,
    roomId: toId(record.liveRoomId) || context.roomId,
    userId: toId(record.userId) || context.selfUserId,
    userName: '我',
    avatar: record.user?.avatar || '',
    quantity,
    at: Date.parse(record.createdAt ?? '') || Date.now(),
    source: 'response',
  }
}

export function giftEventFromBroadcast(
  message: Pick<SdkMessage, 'from' | 'nick' | 'avatar' | 'time' | 'payload'>,
  context: GiftEventContext,
): GiftEvent | undefined {
  const gift = parseLiveGiftMessage(message)
  if (!gift?.recordId) return
  const userId = toId(message.from)
  return {
    ...describeGift(gift.giftId, { name: gift.giftName }, context),
    recordId: gift.recordId,
    roomId: context.roomId,
    userId,
    userName: userId && userId === context.selfUserId ? '我' : message.nick || '观众',
    avatar: message.avatar || '',
    quantity: gift.quantity,
    at: message.time > 0 ? message.time * 1000 : Date.now(),
    source: 'broadcast',
  }
}
