import { readerId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { daysAgo, keep } from '@server/base/records'
import type { ChatTurn } from '@/content/chat/talkMessage'
import { listBots } from './bots'

export interface Conversation {
  id: string
  userId: string
  botId: string
  turns: (ChatTurn & { time: string })[]
}

/** Whom the reader has asked what they are asked most, and how many days ago. */
const firstTalks: [name: string, days: number][] = [
  ['古籍句读助手', 0.05],
  ['诗词鉴赏导师', 1],
  ['典故溯源官', 12],
]

async function sow(): Promise<Conversation[]> {
  const { findNote } = await import('./notebook')
  return firstTalks.flatMap(([name, days], place) =>
    listBots()
      .filter((bot) => bot.name === name)
      .map(({ id, type, question }) => ({
        id: `first-talk-${place + 1}`,
        userId: readerId,
        botId: id,
        turns: [
          { role: 'user', content: question, time: daysAgo(days) },
          { role: 'assistant', content: findNote(type, question)?.text ?? '', time: daysAgo(days) },
        ],
      })),
  )
}

const kept = keep((): { all?: Promise<Conversation[]> } => ({}))

export function readConversations(): Promise<Conversation[]> {
  kept.records.all ??= sow()
  return kept.records.all
}

export async function needConversation(userId: string, botId: string, id: string): Promise<Conversation> {
  const found = (await readConversations()).find(
    (one) => one.id === id && one.userId === userId && one.botId === botId,
  )
  if (!found) throw new Refusal('会话不存在', 404, 404)
  return found
}

const readShare = async () => ownRecords({ records: await readConversations() })

addPersonalData('notes', 'conversations', {
  read: async (userId) => (await readShare()).read(userId),
  erase: async (userId) => (await readShare()).erase(userId),
})
