import { getJson } from '@/core/server/requestClient'
import type { GuestBalance } from '@/payments/apple/guestLedger'

/** The coins of an account's test purchases. */
export async function fetchSandboxBalance(): Promise<GuestBalance> {
  const answer: GuestBalance = Object(await getJson('/apple-iap/sandbox/balance'))
  const isSure =
    answer.environment === 'Sandbox' &&
    answer.ledgerScope === 'SANDBOX' &&
    Number.isSafeInteger(answer.balance)
  if (!isSure) throw new Error('无法确认测试余额')
  return answer
}
