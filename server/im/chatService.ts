import { findSession, isSessionOpen, needUser, type Session } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { readBody } from '@server/base/readBody'
import { keep } from '@server/base/records'
import { type Context, Hono } from 'hono'
import type { ChatNews } from '@/platform/chat/chatService'
import { commands } from './commands'
import { describeMessage, listConversations } from './describe'
import type { StoredMessage } from './messageRecord'
import { getCursor, listNews } from './news'

/** The sign-in that each signature was made for. */
const signatures = keep(() => new Map<string, Session | undefined>())

const readSignature = (c: Context) => c.req.header('X-Chat-Signature') ?? ''

/** A device that was signed out is out of the chat too, also when the person is signed in elsewhere. */
function needChatUser(c: Context): string {
  const session = signatures.records.get(readSignature(c))
  if (!session || !isSessionOpen(session)) throw new Refusal('消息服务登录已失效，请重试', 401, 401)
  return session.userId
}

/** The stand-in plays the chat service of the cloud, under /dev/chat, and hands out the signatures for it. */
export const routes = new Hono()

routes.post('/im/user-sig', (c) => {
  const [{ id }, userSig] = [needUser(c), crypto.randomUUID()]
  signatures.records.set(userSig, findSession(c))
  return c.json(success({ appId: 0, userId: id, userSig, serviceUrl: '/api/v1/dev/chat' }))
})

// Names and pictures are looked up in the accounts, so there is nothing to import.
routes.post('/im/account/import', (c) => c.json(success({ userId: needUser(c).id })))

routes.post('/dev/chat/login', async (c) => {
  if ((await readBody(c)).userId !== needChatUser(c)) throw new Refusal('签名与账号不符', 403, 403)
  return c.json(success(getCursor()))
})

routes.post('/dev/chat/logout', (c) => c.json(success(signatures.records.delete(readSignature(c)))))

routes.post('/dev/chat/news', async (c) => {
  const userId = needChatUser(c)
  const news = listNews(userId, Number((await readBody(c)).after) || 0)
  const describe = (message: StoredMessage) => describeMessage(message, userId)
  const answer: ChatNews = {
    cursor: getCursor(),
    received: news.flatMap(({ received = [] }) => received).map(describe),
    readByPeer: news.flatMap(({ readByPeer = [] }) => readByPeer).map(describe),
    conversations: news.length ? listConversations(userId) : undefined,
  }
  return c.json(success(answer))
})

for (const [name, command] of Object.entries(commands))
  routes.post(`/dev/chat/${name}`, async (c) => c.json(success(command(needChatUser(c), await readBody(c)))))
