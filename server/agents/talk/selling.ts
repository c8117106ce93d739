import { addCoinKind } from '@server/payments/digitalCoins'

export const questionPackage = {
  amountCoin: 50,
  entitlement: { kind: 'BOT_COUNT', uses: 10, months: 12 },
} as const

addCoinKind('BOT_COUNT', () => questionPackage)
