import { readStorage, removeStorage, writeStorage } from '@/platform/storage'
import { isRefusal } from './apiAnswer'

/**
 * For a call that makes something new and has no request key. Sent again after a lost answer or a reload, what it may have
 * made is looked for first, so that it does not stand there twice. `what` tells one such thing from others.
 *
 *     sendOrFind({ reply: text }, () => sendReply(text), () => findReply(text))
 */
export async function sendOrFind<Made>(
  what: object,
  send: () => Promise<Made>,
  find: () => Promise<Made | undefined>,
): Promise<Made> {
  const key = `draft:unanswered:${JSON.stringify(what)}`
  const isInDoubt = readStorage(key) !== null
  writeStorage(key, true)
  try {
    const made = (isInDoubt && (await find())) || (await send())
    removeStorage(key)
    return made
  } catch (error) {
    if (isRefusal(error)) removeStorage(key)
    throw error
  }
}
