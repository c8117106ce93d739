import { formatChatTime } from '@/core/format'
import { getCurrentUser } from '@/core/session/session'
import { elementTypes, type SdkMessage } from '@/platform/chat/chatService'
import { shortId } from './names'

export interface ChatImage {
  url: string
  /** In pixels; 0 when they are not known. */
  width: number
  height: number
}

export interface ChatMessage {
  id: string
  senderId: string
  senderName: string
  senderAvatar: string
  type: 'text' | 'image'
  content: string
  image?: ChatImage
  /** Messages of a group have none. */
  status?: 'sent' | 'read'
  isWithdrawn: false
  createdAt: string
  /** In milliseconds. */
  timestamp: number
  isSelf: boolean
}

/** As the server's own store keeps it. */
export interface FallbackMessage {
  id: string
  fromUserId: string
  content: string
  readAt?: string
  createdAt: string
}

const makeMessage = (given: Partial<ChatMessage> & Pick<ChatMessage, 'id' | 'timestamp'>): ChatMessage => ({
  senderId: '',
  senderName: '',
  senderAvatar: '',
  type: 'text',
  content: '[暂不支持的消息类型]',
  isWithdrawn: false,
  isSelf: false,
  createdAt: formatChatTime(given.timestamp),
  ...given,
})

const asPicture = (image: ChatImage) => ({ type: 'image', content: '[图片]', image }) as const

const fromSdk = ({ ID, from, nick, avatar, time, flow, type, payload }: SdkMessage) =>
  makeMessage({
    id: ID,
    senderId: from,
    senderName: nick ?? '',
    senderAvatar: avatar ?? '',
    timestamp: Math.round(time * 1000),
    isSelf: flow === 'out',
    ...(type === elementTypes.text && { content: payload.text ?? '' }),
  })

export function toChatMessage(sent: SdkMessage): ChatMessage {
  const picture = sent.type === elementTypes.image ? sent.payload.imageInfoArray?.[0] : undefined
  const url = picture?.url || picture?.imageUrl
  return {
    ...fromSdk(sent),
    status: sent.isPeerRead ? 'read' : 'sent',
    ...(url && asPicture({ url, width: picture.width ?? 0, height: picture.height ?? 0 })),
  }
}

export const toGroupMessage = (sent: SdkMessage): ChatMessage => ({
  ...fromSdk(sent),
  senderName: sent.nameCard || sent.nick || shortId(sent.from),
})

function asOwn() {
  const { nickname, avatar } = getCurrentUser() ?? {}
  return { isSelf: true, senderName: nickname || '我', senderAvatar: avatar ?? '' }
}

export function fallbackToChatMessage({
  id,
  fromUserId,
  content,
  readAt,
  createdAt,
}: FallbackMessage): ChatMessage {
  const user = getCurrentUser()
  return makeMessage({
    id,
    senderId: fromUserId,
    content,
    status: readAt ? 'read' : 'sent',
    timestamp: Date.parse(createdAt) || Date.now(),
    ...(fromUserId === String(user?.id ?? user?.userId ?? '') && asOwn()),
  })
}

const echoPrefix = 'local-img-'

/** Stands for a picture that the server has taken, until the stored message comes. */
export const makeImageEcho = (image: ChatImage): ChatMessage =>
  makeMessage({
    id: echoPrefix + Date.now(),
    timestamp: Date.now(),
    status: 'sent',
    ...asOwn(),
    ...asPicture(image),
  })

const isEcho = ({ id }: ChatMessage) => id.startsWith(echoPrefix)

/**
 * Polls, reports and sends may all bring the same message, in any order. Each is listed once, by its time, and what has
 * been read stays read. Answers `shown` itself when nothing is new, so that nothing is drawn again.
 */
export function mergeMessages(shown: ChatMessage[], incoming: ChatMessage[]): ChatMessage[] {
  const byId = new Map(shown.map((message) => [message.id, message]))
  let hasChanged = false
  for (const message of incoming) {
    const known = byId.get(message.id)
    if (known && !(known.status === 'sent' && message.status === 'read')) continue
    byId.set(message.id, message)
    hasChanged = true
  }
  if (!hasChanged) return shown

  const all = [...byId.values()]
  const isStored = ({ image }: ChatMessage) =>
    all.some((other) => other.isSelf && !isEcho(other) && other.image?.url === image?.url)
  return all
    .filter((one) => !(isEcho(one) && isStored(one)))
    .sort((one, other) => one.timestamp - other.timestamp)
}
