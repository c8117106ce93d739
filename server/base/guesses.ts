import { Refusal } from './answers'
import { keep } from './records'

const freeTries = 5
const firstWait = 60_000
const memory = 60 * 60_000

/** When somebody was wrong, for each secret that can be guessed. */
const misses = keep(() => new Map<string, number[]>())

/**
 * Refuses a wrong password or code, and from the fifth on also the next try for a while, which grows. `secret` names what
 * is guessed, such as a phone's password; a right answer forgives nothing, as whoever guesses may know another one.
 */
export function judgeGuess(secret: string, isRight: unknown, refusal: Refusal): asserts isRight {
  const recent = (misses.records.get(secret) ?? []).filter((at) => at > Date.now() - memory)
  const wait = (recent.at(-1) ?? 0) + firstWait * 2 ** (recent.length - freeTries) - Date.now()
  if (recent.length >= freeTries && wait > 0)
    throw new Refusal(`输错次数过多，请 ${Math.ceil(wait / 60_000)} 分钟后再试`, 429, 429)
  if (isRight) return
  misses.records.set(secret, [...recent, Date.now()])
  throw refusal
}
