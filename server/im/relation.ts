import { needAccount } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { findRights } from '@server/base/rights'
import { findEntry, toTarget } from '@server/catalogue/catalogue'
import { findMember, listMembershipsOf } from '@server/circles/browse/memberships'
import { hasBlocked, isFollowing } from '@server/content/marks'
import { creatorPartOf } from '@server/video/creatorSettings'
import type { RelationPolicy } from '@/im/relation'
import { areFriends } from './friends'
import type { StoredMessage } from './messageRecord'
import { listSaid, type Said, storeMessage, toPeer } from './messages'

const learnsFrom = (studentId: string, teacherId: string) =>
  findRights(studentId, 'COURSE').some(
    ({ targetId }) => findEntry(toTarget('course', targetId))?.author?.id === teacherId,
  )

/** What lets two people write freely. The first that holds names their relation. */
const bonds: [relation: string, hint: string, holds: (oneId: string, otherId: string) => boolean][] = [
  ['mutual', '', areFriends],
  ['mutual', '你们已互相关注', (one, other) => isFollowing(one, other) && isFollowing(other, one)],
  ['paid', '你们因课程结识，可以自由私信', (one, other) => learnsFrom(one, other) || learnsFrom(other, one)],
  [
    'circle',
    '你们同在一个圈子，可以自由私信',
    (one, other) => listMembershipsOf(one).some(({ circleId }) => findMember(circleId, other)),
  ],
]

const withoutBond = (canSend: boolean, reason: string, hint: string): RelationPolicy => ({
  relation: 'none',
  canSend,
  reason,
  hint,
  mediaPerms: { image: false },
})

/** Whether this person may write to the other now. A stranger greets once, in words, and then waits. */
export function describeRelation(userId: string, otherId: string): RelationPolicy {
  if (needAccount(otherId).id === userId) throw new Refusal('不能给自己发私信')
  if (hasBlocked(userId, otherId))
    return withoutBond(false, 'blocked', '你已将对方加入黑名单，移出后才能发送私信')
  if (hasBlocked(otherId, userId)) return withoutBond(false, 'blocked', '对方暂不接收你的私信')

  const said = listSaid(userId, toPeer(otherId))
  const wasWrittenTo = said.some(({ fromId }) => fromId === otherId)
  if (!creatorPartOf(otherId).privacy.allowDm && !wasWrittenTo && !areFriends(userId, otherId))
    return withoutBond(false, 'dm_closed', '对方已关闭私信')

  const bond = bonds.find(([, , holds]) => holds(userId, otherId))
  if (bond)
    return { relation: bond[0], canSend: true, reason: '', hint: bond[1], mediaPerms: { image: true } }

  if (wasWrittenTo) return withoutBond(true, '', '成为好友或互相关注后，还可以发送图片')
  return said.length
    ? withoutBond(false, 'waiting_reply', '招呼已送到，对方回复后可以继续交流')
    : withoutBond(true, '', '你们还不相识，对方回复之前只能发送一条消息')
}

export function sendToPerson(fromId: string, toId: string, said: Said): StoredMessage {
  const { canSend, hint, mediaPerms } = describeRelation(fromId, toId)
  if (!canSend) throw new Refusal(hint, 403, 403)
  if (said.image && !mediaPerms?.image) throw new Refusal('暂时不能给对方发送图片', 403, 403)
  return storeMessage(fromId, toPeer(toId), said, [fromId, toId])
}
