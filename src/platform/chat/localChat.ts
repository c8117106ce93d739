import { appHidden, appShown } from '@/platform/appVisibility'
import { sendRequest } from '@/platform/http'
import { createPollLoop, type IsValid } from '@/platform/pollLoop'
import type { ChatCommands, ChatNews, ChatReports, ChatService } from './chatService'

const newsPause = 500
const timeout = 15_000

/** The chat service that the stand-in server plays: each command is a POST, and what is new is asked for in turns. */
export function createLocalChat(serviceUrl: string, reports: ChatReports): ChatService {
  let signature = ''
  /** How far the news have been heard. It stays while the connection is broken, so that nothing is missed. */
  let cursor = 0

  async function call<Answer>(name: string, body: object = {}): Promise<Answer> {
    const used = signature
    const headers = { 'Content-Type': 'application/json', 'X-Chat-Signature': used }
    const answer = await sendRequest({
      url: `${serviceUrl}/${name}`,
      method: 'POST',
      headers,
      body,
      timeout,
    }).catch((cause) => Promise.reject(new Error('网络连接失败，请检查网络后重试', { cause })))
    const { code, message, data } = Object(answer.data)
    if (answer.status === 401 && used && used === signature) {
      hangUp()
      reports.kickedOut()
    }
    if (code !== 200) throw new Error(message || '消息服务暂不可用')
    return data
  }

  async function hearNews(isValid: IsValid) {
    const news = await call<ChatNews>('news', { after: cursor })
    if (!isValid()) return
    cursor = news.cursor
    if (news.received.length) reports.received(news.received)
    if (news.readByPeer.length) reports.readByPeer(news.readByPeer)
    if (news.conversations) reports.conversationsChanged(news.conversations)
  }

  const loop = createPollLoop(hearNews, () => newsPause)
  function listen() {
    if (signature && !document.hidden) loop.start()
  }
  function hangUp() {
    signature = ''
    loop.stop()
  }
  appShown.on(listen)
  appHidden.on(loop.stop)

  const command =
    <Name extends keyof ChatCommands>(name: Name) =>
    (given?: object) =>
      call<Awaited<ReturnType<ChatCommands[Name]>>>(name, given)

  return {
    async login(userId, userSig) {
      hangUp()
      signature = userSig
      cursor = await call<number>('login', { userId })
      listen()
      reports.ready()
    },
    async logout() {
      if (!signature) return
      const ending = call<void>('logout')
      hangUp()
      reports.notReady()
      await ending
    },
    sendText: command('sendText'),
    getMessages: command('getMessages'),
    markRead: command('markRead'),
    getConversations: command('getConversations'),
    pinConversation: command('pinConversation'),
    muteConversation: command('muteConversation'),
    deleteConversation: command('deleteConversation'),
    joinRoom: command('joinRoom'),
    quitGroup: command('quitGroup'),
    getGroups: command('getGroups'),
    getGroup: command('getGroup'),
    getMembers: command('getMembers'),
    updateGroup: command('updateGroup'),
    setNameCard: command('setNameCard'),
    setAdmin: command('setAdmin'),
    changeOwner: command('changeOwner'),
    removeMember: command('removeMember'),
    dismissGroup: command('dismissGroup'),
    getFriendApplications: command('getFriendApplications'),
    answerFriendApplication: command('answerFriendApplication'),
    markFriendApplicationsRead: command('markFriendApplicationsRead'),
  }
}
