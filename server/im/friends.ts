import {
  calligrapherId,
  classicistId,
  describePerson,
  findAccount,
  findByPhone,
  memberId,
  merchantId,
  poetId,
  practitionerId,
  readerId,
  stationMasterId,
} from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { banshan, guHuaizhi, heYiqin, wuLi, zhouWanqing } from '@server/base/authors'
import { addPersonalData } from '@server/base/personalData'
import { daysAgo, keep, newestFirst } from '@server/base/records'
import { isBlockedBetween } from '@server/content/marks'

/** One side of a friendship, or a request that waits for its answer. */
interface Tie {
  userId: string
  otherId: string
  /** What the other is called in this person's contacts. */
  remark: string
}
type Request = Tie & { wording: string; createdAt: string }

const bothSides = ({ userId, otherId, remark }: Tie): Tie[] => [
  { userId, otherId, remark },
  { userId: otherId, otherId: userId, remark: '' },
]

const readersFriends = [
  [classicistId, '周老师'],
  [practitionerId, ''],
  [poetId, ''],
  [memberId, ''],
  [calligrapherId, ''],
  [merchantId, '墨铺掌柜'],
  [stationMasterId, ''],
  [banshan.id, ''],
  [guHuaizhi.id, ''],
]

const friendships = keep(() =>
  readersFriends.flatMap(([otherId, remark]) => bothSides({ userId: readerId, otherId, remark })),
)

const requests = keep((): Request[] =>
  [
    [wuLi.id, '抄经群的吴砺。你问的那本《张迁碑》，我找到旧拓的影印本了。'],
    [zhouWanqing.id, '晨读时听你问“何有于我哉”，想接着聊聊。'],
    [heYiqin.id, ''],
  ].map(([userId, wording], index) => ({
    userId,
    otherId: readerId,
    remark: '',
    wording,
    createdAt: daysAgo(0.1 + index),
  })),
)

const goesFrom = (userId: string, otherId: string) => (tie: Tie) =>
  tie.userId === userId && tie.otherId === otherId
const isBetween = (oneId: string, otherId: string) => (tie: Tie) =>
  goesFrom(oneId, otherId)(tie) || goesFrom(otherId, oneId)(tie)

export const areFriends = (oneId: string, otherId: string) =>
  friendships.records.some(goesFrom(oneId, otherId))

/** Empty for somebody who is called by their own name. */
export const remarkOn = (userId: string, otherId: string) =>
  friendships.records.find(goesFrom(userId, otherId))?.remark ?? ''

export const listFriends = (userId: string) =>
  friendships.records
    .filter((tie) => tie.userId === userId)
    .map(({ otherId, remark }) => {
      const { nickname, avatar } = describePerson(otherId)
      return { userId: otherId, nick: nickname, avatar, remark }
    })

export const listRequestsTo = (userId: string) =>
  requests.records
    .filter((request) => request.otherId === userId && !isBlockedBetween(userId, request.userId))
    .sort(newestFirst)

/** `account` is the other's id or phone number. Asking twice leaves one request. */
export function askForFriendship(userId: string, account: string, remark: string): void {
  const otherId = (findAccount(account) ?? findByPhone(account))?.id
  if (!otherId) throw new Refusal('没有找到这个账号', 404, 404)
  if (otherId === userId) throw new Refusal('不能添加自己为好友')
  if (areFriends(userId, otherId)) throw new Refusal('你们已经是好友了')
  if (isBlockedBetween(userId, otherId)) throw new Refusal('暂时无法添加对方', 403, 403)
  if (!requests.records.some(goesFrom(userId, otherId)))
    requests.records.push({ userId, otherId, remark, wording: '', createdAt: daysAgo(0) })
}

/** Accepting can be repeated, for an app that has not got the answer. */
export function answerRequest(userId: string, fromId: string, accepts: boolean): void {
  if (accepts && areFriends(userId, fromId)) return
  const request = listRequestsTo(userId).find((one) => one.userId === fromId)
  if (!request) throw new Refusal('好友请求不存在或已处理', 404, 404)
  const isAnswered = accepts ? isBetween(userId, fromId) : goesFrom(fromId, userId)
  requests.records = requests.records.filter((one) => !isAnswered(one))
  if (accepts) friendships.records.push(...bothSides(request))
}

export function endFriendship(userId: string, otherId: string): void {
  friendships.records = friendships.records.filter((tie) => !isBetween(userId, otherId)(tie))
}

addPersonalData('follows', 'friends', {
  read: (id) => listFriends(id).map(({ nick, remark }) => ({ name: nick, remark })),
  erase(id) {
    const isOfOthers = ({ userId, otherId }: Tie) => userId !== id && otherId !== id
    friendships.records = friendships.records.filter(isOfOthers)
    requests.records = requests.records.filter(isOfOthers)
  },
})
