import { formatChatTime } from '@/core/format'
import type { SdkFriendApplication } from '@/platform/chat/chatService'
import { shortId } from './names'

export interface ServerFriend {
  userId: string
  nick: string
  avatar: string
  remark: string
}

export interface Friend {
  id: string
  nickname: string
  avatar: string
  remark?: string
  /** "A" to "Z", or "#". */
  pinyinInitial: string
}

export interface FriendRequest {
  /** Of the person who asks. */
  id: string
  fromUser: { id: string; nickname: string; avatar: string }
  message?: string
  status: 'pending' | 'approved' | 'rejected'
  createdAt: string
  processedAt?: string
}

const chinese = new Intl.Collator('zh-Hans-CN')

/** Each letter with the character at which it begins. No syllable begins with I, U or V. */
const anchors =
  'A阿 B芭 C擦 D搭 E蛾 F发 G噶 H哈 J击 K喀 L垃 M妈 N拿 O哦 P啪 Q期 R然 S撒 T塌 W挖 X昔 Y压 Z匝'.split(' ')

export function pinyinInitialOf(name: string): string {
  const first = name.trim().charAt(0)
  if (/[a-z]/i.test(first)) return first.toUpperCase()
  if (!/[\u4e00-\u9fff]/.test(first)) return '#'
  return anchors.findLast(([, anchor]) => chinese.compare(first, anchor) >= 0)?.[0] ?? '#'
}

export function toFriend({ userId = '', nick, avatar, remark }: Partial<ServerFriend>): Friend {
  const nickname = nick || shortId(userId)
  return {
    id: userId,
    nickname,
    avatar: avatar ?? '',
    remark: remark || undefined,
    pinyinInitial: pinyinInitialOf(remark || nickname),
  }
}

export const nameFriend = ({ remark, nickname }: Friend) => remark ?? nickname

/** By letter, and "#" last. */
export function groupByInitial(friends: Friend[]): { letter: string; friends: Friend[] }[] {
  const sorted = friends.toSorted((one, other) => chinese.compare(nameFriend(one), nameFriend(other)))
  return [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ#']
    .map((letter) => ({ letter, friends: sorted.filter(({ pinyinInitial }) => pinyinInitial === letter) }))
    .filter((group) => group.friends.length)
}

/** A single letter also finds everybody who stands under it. */
export function searchFriends(friends: Friend[], keyword: string): Friend[] {
  const wanted = keyword.trim().toLowerCase()
  const isFound = ({ nickname, remark = '', pinyinInitial }: Friend) =>
    pinyinInitial.toLowerCase() === wanted ||
    [nickname, remark].some((name) => name.toLowerCase().includes(wanted))
  return wanted ? friends.filter(isFound) : []
}

export const toFriendApplication = ({
  userID,
  nick,
  avatar,
  wording,
  time = 0,
}: SdkFriendApplication): FriendRequest => ({
  id: userID,
  fromUser: { id: userID, nickname: nick || shortId(userID), avatar: avatar ?? '' },
  message: wording || undefined,
  status: 'pending',
  createdAt: formatChatTime(time * 1000),
})
