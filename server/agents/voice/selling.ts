import { grantRight } from '@server/base/rights'
import { addOrderKind, findOffer } from '@server/orders/orderKinds'
import { addCoinKind } from '@server/payments/digitalCoins'

/** `price` is in yuan. Who pays with coins gets the `bonus` too. */
const minutePacks: Record<
  string,
  { title: string; price: number; coins: number; minutes: number; bonus: number }
> = {
  T10: { title: '语音时长 10 分钟', price: 6, coins: 60, minutes: 10, bonus: 0 },
  T60: { title: '语音时长 60 分钟', price: 30, coins: 300, minutes: 60, bonus: 10 },
  T140: { title: '语音时长 140 分钟', price: 60, coins: 600, minutes: 140, bonus: 30 },
}

addOrderKind('VOICE_MINUTES', {
  describe: (targetId) => findOffer(minutePacks, targetId),
  deliver({ userId, targetId, subjectId = '', id, quantity }) {
    const minutes = findOffer(minutePacks, targetId).minutes * quantity
    grantRight({ userId, kind: 'VOICE_MINUTES', targetId: subjectId, quantity: minutes, refId: id })
  },
  apple: {
    businessType: 'VOICE_MINUTES',
    productType: 'CONSUMABLE',
    nameTarget: (_, subjectId) => subjectId,
  },
})

addCoinKind('VOICE_MINUTES', ({ packKey }) => {
  if (!Object.hasOwn(minutePacks, packKey)) return undefined
  const { coins, minutes, bonus } = minutePacks[packKey]
  const seconds = (minutes + bonus) * 60
  return {
    amountCoin: coins,
    entitlement: { kind: 'VOICE_MINUTES', baseMinutes: minutes, bonusMinutes: bonus, seconds, days: 30 },
  }
})
