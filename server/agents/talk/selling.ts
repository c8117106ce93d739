import { addCoinKind } from '@server/payments/digitalCoins'
import { listBots } from './bots'

export const questionPackage = { amountCoin: 50, uses: 10 }

addCoinKind('BOT_COUNT', ({ resourceId }) => {
  const { amountCoin, uses } = questionPackage
  if (!listBots().some(({ id }) => id === resourceId)) return undefined
  return { amountCoin, entitlement: { kind: 'BOT_COUNT', uses, months: 12 } }
})
