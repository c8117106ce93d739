import { addCoinKind } from '@server/payments/digitalCoins'

addCoinKind('BOT_COUNT', () => ({ amountCoin: 50, entitlement: { kind: 'BOT_COUNT', uses: 10, months: 12 } }))
