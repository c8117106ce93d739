import { ref } from 'vue'
import { postJson } from '@/core/server/requestClient'
import {
  createSessionChangedError,
  getAccountRevision,
  getCurrentUser,
  getCurrentUserId,
  onSessionChange,
} from '@/core/session/session'
import type { ChatReports, ChatService, SdkConversation, SdkMessage } from '@/platform/chat/chatService'
import { type ChatPlace, openChatService } from '@/platform/chat/openChatService'
import { createEvent } from '@/platform/events'
import { createTurns } from '@/platform/turns'

export const chatSdkReady = ref(false)
export const chatSdkLoggedIn = ref(false)

export const messagesReceived = createEvent<SdkMessage[]>()
export const messagesReadByPeer = createEvent<SdkMessage[]>()
export const conversationsUpdated = createEvent<SdkConversation[]>()

/** One for the life of the app. */
let service: Promise<ChatService> | undefined
/** Under way, or done. */
let signIn: Promise<ChatService> | undefined
const waitIsOver = createEvent()

const currentAccount = () => `${getAccountRevision()}:${getCurrentUserId()}`

function forgetSignIn(): void {
  signIn = undefined
  chatSdkLoggedIn.value = false
  chatSdkReady.value = false
  waitIsOver.emit()
}

/** What still comes for an account that has left is heard by nobody. */
const whileSignedIn =
  <Payload>({ emit }: { emit(payload: Payload): void }) =>
  (payload: Payload) => {
    if (chatSdkLoggedIn.value) emit(payload)
  }

const reports: ChatReports = {
  ready() {
    chatSdkReady.value = true
    waitIsOver.emit()
  },
  notReady() {
    chatSdkReady.value = false
  },
  kickedOut: forgetSignIn,
  received: whileSignedIn(messagesReceived),
  readByPeer: whileSignedIn(messagesReadByPeer),
  conversationsChanged: whileSignedIn(conversationsUpdated),
}

function openService(place: ChatPlace): Promise<ChatService> {
  service ??= openChatService(place, reports).catch((error) => {
    service = undefined // its code did not come
    throw error
  })
  return service
}

/** Signing in and out never overtake each other, so the service ends up with the account that came last. */
const turns = createTurns()

const connectTimeout = 15_000

/** Without a connection the cloud's library neither succeeds nor fails. */
function inTime(work: Promise<void>): Promise<void> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => reject(new Error('消息服务连接超时，请重试')), connectTimeout)
    void work.then(resolve, reject).finally(() => clearTimeout(timer))
  })
}

async function waitForChatReady(): Promise<void> {
  if (chatSdkReady.value) return
  let stop = () => {}
  await inTime(new Promise((resolve) => (stop = waitIsOver.on(resolve)))).finally(() => stop())
}

async function runSignIn(isCurrent: () => boolean): Promise<ChatService> {
  function assertCurrent() {
    if (!isCurrent()) throw createSessionChangedError()
  }
  const { userId, userSig, ...place } = await postJson<ChatPlace & { userId: string; userSig: string }>(
    '/im/user-sig',
    {},
  )
  const chat = await openService(place)
  assertCurrent()
  const { nickname, avatar } = getCurrentUser() ?? {}
  const profile = { userId, nickname: nickname || undefined, avatar: avatar || undefined }
  await postJson('/im/account/import', profile).catch(() => {}) // the chat works with an older name too
  const login = turns.take(async () => {
    assertCurrent()
    await chat.login(userId, userSig)
  })
  await inTime(login)
  assertCurrent()
  await waitForChatReady()
  assertCurrent()
  chatSdkLoggedIn.value = true
  return chat
}

/** Resolves the service once the signed-in person is signed in to it. All who ask meanwhile share one sign-in. */
export function ensureLogin(): Promise<ChatService> {
  if (signIn) return signIn
  const isCurrent = (): boolean => signIn === mine
  const mine = runSignIn(isCurrent)
  mine.catch(() => {
    if (isCurrent()) signIn = undefined
  })
  signIn = mine
  return mine
}

let servedAccount = currentAccount()

// Also after a sign-in that has failed half-way, the service may hold the former account.
onSessionChange(() => {
  if (servedAccount === currentAccount()) return
  servedAccount = currentAccount()
  forgetSignIn()
  void turns.take(async () => {
    await service?.then((chat) => chat.logout()).catch(() => {})
    chatSdkReady.value = false
  })
})
