import { isRecord } from '@/core/server/isRecord'
import { readStorage, removeStorage, writeStorage } from '@/platform/storage'

/** What outlives a reload and a new sign-in. */
interface KeptTalk<Message> {
  /** What stands in the field. */
  draft: string
  /** Has been sent, and has no answer yet. */
  asked: string
  said: Partial<Message>[]
}

/** As a draft, it is put aside when the session ends, and comes back to the same person only. */
const keyOf = (name: string) => `draft:talk:${name}`

export function readKeptTalk<Message>(name: string): KeptTalk<Message> {
  const { draft = '', asked = '', said } = Object(readStorage(keyOf(name)))
  return {
    draft: String(draft),
    asked: String(asked),
    said: Array.isArray(said) ? (said.filter(isRecord) as Partial<Message>[]) : [],
  }
}

export function writeKeptTalk<Message>(name: string, talk: KeptTalk<Message>): void {
  if (talk.draft || talk.asked || talk.said.length) writeStorage(keyOf(name), talk)
  else removeStorage(keyOf(name))
}
