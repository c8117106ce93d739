import { describePerson, needAccount } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { fellows } from '@server/base/fellows'
import { daysAgo, keep } from '@server/base/records'
import { isSameTarget } from '@server/catalogue/catalogue'
import { comments } from '@server/content/comments'
import { isFollowing } from '@server/content/marks'
import { settingsOf } from '@server/live/office/settings'
import { type Room, roomTarget } from '@server/live/rooms/rooms'
import type { ModerationSettings, MutedUser } from '@/live/service/studioRecords'

interface Mute {
  roomId: string
  userId: string
  /** None: for good. */
  expiresAt?: string
}

const mutes = keep((): Mute[] => [{ roomId: '6009', userId: fellows[9].id }])

const rules = keep(() => new Map<string, Required<ModerationSettings>>())

export const rulesOf = (room: Room) =>
  rules.records.get(room.id) ?? { slowModeSeconds: 0, followersOnly: false }

export const setRules = (room: Room, given: Required<ModerationSettings>): void =>
  void rules.records.set(room.id, given)

const listMutes = (room: Room) =>
  mutes.records.filter(
    ({ roomId, expiresAt }) => roomId === room.id && (!expiresAt || expiresAt > daysAgo(0)),
  )

export const isMuted = (room: Room, userId: string) => listMutes(room).some((one) => one.userId === userId)

export const listMutedUsers = (room: Room): MutedUser[] =>
  listMutes(room).map(({ userId, expiresAt }) => {
    const { nickname, avatar } = describePerson(userId)
    return { id: `${room.id}:${userId}`, userId, nickname, avatar, isPermanent: !expiresAt, expiresAt }
  })

export function unmute(room: Room, userId: string): void {
  mutes.records = mutes.records.filter((one) => one.roomId !== room.id || one.userId !== userId)
}

export function mute(room: Room, userId: string, minutes?: number): void {
  needAccount(userId)
  if (userId === room.hostId) throw new Refusal('不能禁言自己')
  unmute(room, userId)
  mutes.records.push({ roomId: room.id, userId, expiresAt: minutes ? daysAgo(-minutes / 1440) : undefined })
}

/** Why this person may not speak at all. It holds for everybody but the host. A mute outlasts the live; the rules end with it. */
export function findSilencing(room: Room, userId: string): string | undefined {
  if (userId === room.hostId) return undefined
  if (!settingsOf(room.hostId).privacy.allowComment) return '主播已关闭评论'
  if (isMuted(room, userId)) return '你已被主播禁言'
  const isForFollowers = room.status === 'LIVING' && rulesOf(room).followersOnly
  return isForFollowers && !isFollowing(userId, room.hostId) ? '关注主播后即可发言' : undefined
}

export function needMayComment(room: Room, userId: string): void {
  const silencing = findSilencing(room, userId)
  if (silencing) throw new Refusal(silencing, 403, 403)
  if (userId === room.hostId || room.status !== 'LIVING') return
  const { slowModeSeconds } = rulesOf(room)
  const last = comments.records.findLast(
    (one) => one.userId === userId && isSameTarget(one, roomTarget(room)),
  )
  const wait = last ? slowModeSeconds - (Date.now() - Date.parse(last.createdAt)) / 1000 : 0
  if (wait > 0) throw new Refusal(`慢速模式已开启，请 ${Math.ceil(wait)} 秒后再发`)
}
