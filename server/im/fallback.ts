import { describePerson, needUser } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { listNotifications } from '@server/base/notify'
import { readBody, readText, readWhole } from '@server/base/readBody'
import { Hono } from 'hono'
import type { Conversation } from '@/im/conversation'
import type { FallbackMessage } from '@/im/message'
import { summarize } from './describe'
import { remarkOn } from './friends'
import type { StoredMessage } from './messageRecord'
import {
  changeStanding,
  clearConversation,
  isRead,
  listMessages,
  listPeers,
  listUnread,
  markRead,
  readMessageText,
  standingOf,
  toPeer,
} from './messages'
import { sendToPerson } from './relation'

const toTime = (ms: number) => new Date(ms).toISOString()

const describeMessage = (message: StoredMessage): FallbackMessage => ({
  id: message.id,
  fromUserId: message.fromId,
  content: summarize(message),
  createdAt: toTime(message.sentAt),
  readAt: isRead(message) ? toTime(message.sentAt) : undefined,
})

function describeStanding(userId: string, targetId: string) {
  const { isPinned, isMuted } = standingOf(userId, toPeer(targetId))
  return { id: `FALLBACK${targetId}`, targetId, isPinned, isMuted }
}

function listPrivate(userId: string): Conversation[] {
  return listPeers(userId).flatMap((peer) => {
    const last = listMessages(userId, peer).at(-1)
    if (!last) return []
    const { nickname, avatar } = describePerson(peer.id)
    return {
      ...describeStanding(userId, peer.id),
      type: 'private',
      targetName: remarkOn(userId, peer.id) || nickname,
      targetAvatar: avatar,
      unreadCount: listUnread(userId, peer).length,
      updatedAt: toTime(last.sentAt),
      lastMessage: {
        type: last.image ? 'image' : 'text',
        content: summarize(last),
        senderId: last.fromId,
        time: '',
      },
    }
  })
}

/** The notifications stand among the conversations as one more. */
function listSystem(userId: string): Conversation[] {
  const { clearedUpTo } = standingOf(userId, toPeer('system'))
  const notices = listNotifications(userId).filter(({ createdAt }) => Date.parse(createdAt) > clearedUpTo)
  return notices.slice(0, 1).map(({ title, createdAt }) => ({
    ...describeStanding(userId, 'system'),
    type: 'system',
    targetName: '系统通知',
    targetAvatar: '',
    unreadCount: notices.filter((notice) => !notice.isRead).length,
    updatedAt: createdAt,
    lastMessage: { type: 'text', content: title, senderId: '', time: '' },
  }))
}

/** Messages between two people while there is no chat service. */
export const routes = new Hono()

routes.get('/im/fallback/conversations', (c) => {
  const { id } = needUser(c)
  return c.json(success([...listPrivate(id), ...listSystem(id)]))
})

routes.put('/im/fallback/conversations/:peerId', async (c) => {
  const { id } = needUser(c)
  const body = await readBody(c)
  for (const flag of ['isPinned', 'isMuted'])
    if (typeof body[flag] === 'boolean')
      changeStanding(id, toPeer(c.req.param('peerId')), { [flag]: body[flag] })
  return c.json(success())
})

routes.delete('/im/fallback/conversations/:peerId', (c) =>
  c.json(success(clearConversation(needUser(c).id, toPeer(c.req.param('peerId'))))),
)

routes.get('/im/fallback/c2c/history', (c) => {
  const all = listMessages(needUser(c).id, toPeer(readText(c.req.query('toUserId'))))
  const count = readWhole(c.req.query('count'), 1, 100) ?? 100
  return c.json(success({ messages: all.slice(-count).map(describeMessage) }))
})

routes.post('/im/fallback/c2c/send', async (c) => {
  const { id } = needUser(c)
  const { toUserId, text } = await readBody(c)
  return c.json(
    success(describeMessage(sendToPerson(id, readText(toUserId), { text: readMessageText(text) }))),
  )
})

routes.put('/im/fallback/c2c/read/:peerId', (c) =>
  c.json(success(markRead(needUser(c).id, toPeer(c.req.param('peerId'))))),
)
