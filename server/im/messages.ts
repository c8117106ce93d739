import { describePerson } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { keep } from '@server/base/records'
import { type ChatTarget, toConversationId } from '@/platform/chat/chatService'
import { firstMessages, firstStandings } from './firstTalks'
import { makeStanding, type Standing, type StoredMessage } from './messageRecord'
import { announce } from './news'

/** One store, whichever way the app comes to it. The oldest of a conversation first. */
export const messages = keep(firstMessages)
const standings = keep(firstStandings)

export const toPeer = (id: string): ChatTarget => ({ type: 'C2C', id })
export const toGroup = (id: string): ChatTarget => ({ type: 'GROUP', id })

/** The conversation that a message lies in for this person, who is one of its two sides or in its group. */
export const targetFor = (userId: string, { fromId, to }: StoredMessage): ChatTarget =>
  to.type === 'C2C' && to.id === userId ? toPeer(fromId) : to

export function standingOf(userId: string, target: ChatTarget): Standing {
  const conversationId = toConversationId(target)
  const known = standings.records.find(
    (one) => one.userId === userId && one.conversationId === conversationId,
  )
  if (known) return known
  const standing = makeStanding(userId, conversationId)
  standings.records.push(standing)
  return standing
}

/** All that was said, also what either side has cleared. */
export const listSaid = (userId: string, { type, id }: ChatTarget) =>
  messages.records.filter(
    ({ fromId, to }) =>
      to.type === type &&
      (type === 'GROUP'
        ? to.id === id
        : (fromId === userId && to.id === id) || (fromId === id && to.id === userId)),
  )

export function listMessages(userId: string, target: ChatTarget): StoredMessage[] {
  const { clearedUpTo } = standingOf(userId, target)
  return listSaid(userId, target).filter(({ sentAt }) => sentAt > clearedUpTo)
}

export function listUnread(userId: string, target: ChatTarget): StoredMessage[] {
  const { readUpTo } = standingOf(userId, target)
  return listMessages(userId, target).filter(({ fromId, sentAt }) => fromId !== userId && sentAt > readUpTo)
}

/** Only a message to one person is ever read. */
export const isRead = ({ fromId, to, sentAt }: StoredMessage) =>
  to.type === 'C2C' && standingOf(to.id, toPeer(fromId)).readUpTo >= sentAt

/** Everybody whom this person has written to or heard from. */
export function listPeers(userId: string): ChatTarget[] {
  const own = messages.records.filter(
    ({ fromId, to }) => to.type === 'C2C' && [fromId, to.id].includes(userId),
  )
  return [...new Set(own.map((message) => targetFor(userId, message).id))].map(toPeer)
}

export type Said = Pick<StoredMessage, 'text' | 'image' | 'data'>

/** Whoever calls it has checked that the sender may. */
export function storeMessage(fromId: string, to: ChatTarget, said: Said, audience: string[]): StoredMessage {
  const sentAt = Math.max(Date.now(), (listSaid(fromId, to).at(-1)?.sentAt ?? 0) + 1)
  const message = { id: crypto.randomUUID(), fromId, to, ...said, sentAt }
  messages.records.push(message)
  announce(audience, { received: message })
  return message
}

const longestText = 4000

export function readMessageText(value: unknown): string {
  const text = typeof value === 'string' ? value.trim() : ''
  if (!text) throw new Refusal('消息不能为空')
  if (text.length > longestText) throw new Refusal(`一条消息最多 ${longestText} 字`)
  return text
}

export function markRead(userId: string, target: ChatTarget): void {
  const unread = listUnread(userId, target)
  if (!unread.length) return
  changeStanding(userId, target, { readUpTo: unread.at(-1)!.sentAt })
  if (target.type === 'C2C') announce([target.id], { readByPeer: unread })
}

export function changeStanding(userId: string, target: ChatTarget, changes: Partial<Standing>): void {
  Object.assign(standingOf(userId, target), { isDeleted: false }, changes)
  announce([userId])
}

/** For this person alone: the other side keeps everything. */
export function clearConversation(userId: string, target: ChatTarget): void {
  const clearedUpTo = listSaid(userId, target).at(-1)?.sentAt ?? Date.now()
  changeStanding(userId, target, { clearedUpTo, isPinned: false, isDeleted: true })
}

addPersonalData('comments', 'messages', {
  read: (userId) =>
    messages.records
      .filter(({ fromId }) => fromId === userId)
      .map(({ to, text, image, sentAt }) => ({
        to: to.type === 'C2C' ? describePerson(to.id).nickname : `群 ${to.id}`,
        text,
        image,
        createdAt: new Date(sentAt).toISOString(),
      })),
  erase(userId) {
    messages.records = messages.records.filter(({ fromId }) => fromId !== userId)
    ownRecords(standings).erase(userId)
  },
})
