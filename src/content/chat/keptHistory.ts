import { getAccountRevision } from '@/core/session/session'
import type { ChatTurn } from './talkMessage'

/** What an assistant is reminded of. The next person on the device begins with nothing. */
export function keepHistory() {
  let kept = { account: getAccountRevision(), turns: [] as ChatTurn[] }
  function read(): ChatTurn[] {
    if (kept.account !== getAccountRevision()) kept = { account: getAccountRevision(), turns: [] }
    return kept.turns
  }
  const add = (question: string, answer: string): void =>
    void read().push(
      { role: 'user', content: question },
      { role: 'assistant', content: answer.slice(0, 2000) },
    )
  /** For a talk that has come back after a sign-in. */
  const restore = (turns: ChatTurn[]): void => void read().splice(0, Infinity, ...turns)
  return { read, add, restore }
}
