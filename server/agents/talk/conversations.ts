import { readerId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { daysAgo, keep } from '@server/base/records'
import type { ChatTurn } from '@/content/chat/talkMessage'
import { listBots } from './bots'
import { findNote } from './notebook'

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

export const conversations = keep((): Conversation[] =>
  firstTalks.flatMap(([name, days], place) =>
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
  ),
)

export function needConversation(userId: string, botId: string, id: string): Conversation {
  const found = conversations.records.find(
    (one) => one.id === id && one.userId === userId && one.botId === botId,
  )
  if (!found) throw new Refusal('会话不存在', 404, 404)
  return found
}

addPersonalData('notes', 'conversations', ownRecords(conversations))
