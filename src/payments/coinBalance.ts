import { getJsonSilent } from '@/core/server/requestClient'

/** Null when it is not known; never rejects. */
export async function fetchCoinBalance(): Promise<number | null> {
  const answer = await getJsonSilent<{ balance?: number | string } | null>('/coin/balance').catch(() => null)
  const balance = Number(answer?.balance ?? Number.NaN)
  return balance >= 0 ? balance : null
}
