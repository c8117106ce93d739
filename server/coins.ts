import { Refusal } from './answers'
import { keep } from './records'

/** What everybody has to begin with. */
const welcomeCoins = 100

const balances = keep(() => new Map<string, number>())

export const getCoins = (userId: string) => balances.records.get(userId) ?? welcomeCoins

export const addCoins = (userId: string, amount: number) =>
  void balances.records.set(userId, getCoins(userId) + amount)

/** Refuses with the code by which the app offers to buy more. */
export function spendCoins(userId: string, amount: number): void {
  if (getCoins(userId) < amount) throw new Refusal('国学币余额不足', 302001)
  addCoins(userId, -amount)
}
