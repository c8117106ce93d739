import { Hono } from 'hono'
import { success } from './answers'

/** What coins cost. */
export const coinTiers = [
  { amountRmb: 6, amountCoin: 60, bonus: 0 },
  { amountRmb: 30, amountCoin: 300, bonus: 20 },
  { amountRmb: 98, amountCoin: 980, bonus: 100 },
  { amountRmb: 298, amountCoin: 2980, bonus: 400 },
]

export const coins = new Hono()

coins.get('/coin/tiers', (c) => c.json(success(coinTiers)))
