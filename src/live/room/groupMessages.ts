import type { SdkMessage } from '@/platform/chat/chatService'

/** What the server says in a room's chat group when it has recorded a gift. */
export interface LiveGiftMessage {
  type: 'LIVE_GIFT'
  recordId: string
  giftId: string
  giftName: string
  quantity: number
}

/** 0 for anything but a whole number from 1 to 999. */
export function validGiftQuantity(sent: unknown): number {
  const quantity = typeof sent === 'number' || typeof sent === 'string' ? Number(sent) : 0
  return Number.isInteger(quantity) && quantity >= 1 && quantity <= 999 ? quantity : 0
}

function readCustomData({ payload }: Pick<SdkMessage, 'payload'>): Record<string, unknown> {
  try {
    return Object(JSON.parse(payload.data ?? ''))
  } catch {
    return {}
  }
}

export function parseLiveGiftMessage(message: Pick<SdkMessage, 'payload'>): LiveGiftMessage | undefined {
  const { type, recordId, giftId, giftName, quantity: sent } = readCustomData(message)
  const quantity = validGiftQuantity(sent)
  if (type !== 'LIVE_GIFT' || !quantity) return
  if (typeof recordId !== 'string' || typeof giftId !== 'string' || typeof giftName !== 'string') return
  return { type, recordId, giftId, giftName, quantity }
}

export const formatGiftText = ({ giftName, quantity }: Pick<LiveGiftMessage, 'giftName' | 'quantity'>) =>
  `送出 ${giftName} x${quantity}`

/** What a message says on the public screen; nothing for a picture or anything else that has no words. */
export function readGroupMessage(message: Pick<SdkMessage, 'payload'>) {
  const gift = parseLiveGiftMessage(message)
  const content = gift ? formatGiftText(gift) : message.payload?.text
  return content ? { content, isGift: Boolean(gift) } : undefined
}
