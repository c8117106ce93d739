import { practitionerId, readerId } from '@server/base/accounts'
import { findRights, type Right, sowRights } from '@server/base/rights'
import { getCoins, spendCoins } from '@server/payments/coins'

/*
 * Minutes are rights of the kind "VOICE_MINUTES". With a target they are for that report, circle or course alone;
 * without a quantity they last as long as the right does.
 */
export const overageCoinPerMinute = 8

/** Of one talk, whoever pays for it. */
export const sessionMaxSeconds = 1800

sowRights(() => [
  { userId: readerId, kind: 'VOICE_MINUTES', targetId: '', quantity: 26, refId: 'voice:reader' },
  { userId: practitionerId, kind: 'VOICE_MINUTES', targetId: '', quantity: 4, refId: 'voice:practitioner' },
])

const minutesOf = ({ quantity, until = '' }: Right) =>
  quantity ?? Math.floor((Date.parse(until) - Date.now()) / 60_000)

/** In the order of their use: the unlimited, those of this context, then what expires first. */
function listMinutes(userId: string, contextId: string): Right[] {
  const rank = ({ quantity, targetId, until = '9999' }: Right) =>
    `${quantity === undefined ? 0 : 1}${targetId ? 0 : 1}${until}`
  return findRights(userId, 'VOICE_MINUTES')
    .filter(({ targetId }) => !targetId || targetId === contextId)
    .sort((one, other) => rank(one).localeCompare(rank(other)))
}

export const countMinutes = (userId: string, contextId = '') =>
  listMinutes(userId, contextId).reduce((sum, right) => sum + minutesOf(right), 0)

const affordableMinutes = (userId: string) => Math.floor(getCoins(userId) / overageCoinPerMinute)

/** All that somebody's minutes and coins are good for. */
export const countTalkable = (userId: string, contextId: string) =>
  countMinutes(userId, contextId) + affordableMinutes(userId)

/** Takes a session's minutes from the packs, and the rest in coins. Nobody is left owing. */
export function chargeMinutes(userId: string, contextId: string, minutes: number, refId: string): void {
  let open = minutes
  for (const right of listMinutes(userId, contextId)) {
    if (right.quantity === undefined) return
    const taken = Math.min(open, right.quantity)
    right.quantity -= taken
    open -= taken
  }
  const inCoins = Math.min(open, affordableMinutes(userId))
  const use = { scene: 'voice_overage', description: `云竹语音 ${inCoins} 分钟`, refId }
  if (inCoins) spendCoins(userId, inCoins * overageCoinPerMinute, use)
}

export const describeQuota = (userId: string) => ({
  availableMinutes: countMinutes(userId),
  unlimited: listMinutes(userId, '').some(({ quantity }) => quantity === undefined),
  usageFeeConfigured: true,
  overageCoinPerMinute,
})
