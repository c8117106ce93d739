import { describePerson } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { notify, type Target } from '@server/base/notify'
import { daysAgo, keepShared, newestFirst } from '@server/base/records'
import { seededRandom } from '@server/base/seededRandom'
import { isSameTarget, reachThing, toTarget } from '@server/catalogue/catalogue'

/** Follows and blocks have a person as their target; views are the history. */
export type MarkKind = 'like' | 'collect' | 'follow' | 'block' | 'view'

/** What a person has done with a thing or another person. Targets are made by `toTarget`. */
export interface Mark extends Target {
  id: string
  kind: MarkKind
  userId: string
  createdAt: string
}

export const marks = keepShared<Mark>()

const makeMark = (kind: MarkKind, userId: string, target: Target, days = 0): Mark => ({
  ...target,
  id: [kind, userId, target.targetType, target.targetId].join('_'),
  kind,
  userId,
  createdAt: daysAgo(days),
})

/** What somebody has done before the server started, the newest first. */
export function sowMarks(kind: MarkKind, userId: string, type: string, ids: string[]): void {
  marks.sow(() => {
    const draw = seededRandom(kind + type + userId)
    return ids.map((id, index) => makeMark(kind, userId, toTarget(type, id), 1 + index * 2 + draw(9) / 24.7))
  })
}

/** One person's marks, the newest first. */
export const listMarksBy = (kind: MarkKind, userId: string) =>
  marks.records.filter((mark) => mark.kind === kind && mark.userId === userId).sort(newestFirst)

/** The marks on one thing, such as a person's followers, the newest first. */
export const listMarksOn = (kind: MarkKind, target: Target) =>
  marks.records.filter((mark) => mark.kind === kind && isSameTarget(mark, target)).sort(newestFirst)

export const countMarks = (kind: MarkKind, target: Target) => listMarksOn(kind, target).length

/** A visitor has none. */
export const hasMark = (kind: MarkKind, userId: string | undefined, target: Target) =>
  listMarksOn(kind, target).some((mark) => mark.userId === userId)

export const toPerson = (userId: string) => toTarget('user', userId)

export const isFollowing = (userId: string | undefined, otherId: string) =>
  hasMark('follow', userId, toPerson(otherId))

export const hasBlocked = (userId: string | undefined, otherId: string) =>
  hasMark('block', userId, toPerson(otherId))

/** Whichever of the two has blocked the other. */
export const isBlockedBetween = (oneId: string, otherId: string) =>
  hasBlocked(oneId, otherId) || hasBlocked(otherId, oneId)

export function removeMark(kind: MarkKind, userId: string, target: Target): void {
  marks.remove((mark) => mark.kind === kind && mark.userId === userId && isSameTarget(mark, target))
}

/** Refuses what is gone or closed to this person, and tells its author. A mark that is set again moves to the top. */
export function setMark(kind: MarkKind, userId: string, target: Target): void {
  const { author, kindName, title, page } = reachThing(target, userId)
  if (kind === 'follow' || kind === 'block') checkOtherPerson(kind, userId, target)
  if (kind === 'block') {
    removeMark('follow', userId, target)
    removeMark('follow', target.targetId, toPerson(userId))
  }
  const mark = makeMark(kind, userId, target)
  removeMark(kind, userId, target)
  marks.records.unshift(mark)

  if (!author || isBlockedBetween(userId, author.id)) return
  const { nickname, bio } = describePerson(userId)
  const once = { id: mark.id, fromUserId: userId }
  if (kind === 'like')
    notify(author.id, {
      ...once,
      ...page,
      type: 'LIKE',
      title: `${nickname}赞了你的${kindName}`,
      content: title,
    })
  if (kind === 'follow')
    notify(author.id, {
      ...once,
      ...toPerson(userId),
      type: 'FOLLOW',
      title: `${nickname}关注了你`,
      content: bio,
    })
}

/** For the route that has just shown a thing: it enters the history, or moves to its top. A visitor has none. */
export function noteView(userId: string | undefined, type: string, id: string): void {
  if (!userId) return
  const target = toTarget(type, id)
  removeMark('view', userId, target)
  marks.records.unshift(makeMark('view', userId, target))
}

function checkOtherPerson(kind: 'follow' | 'block', userId: string, { targetType, targetId }: Target): void {
  if (targetType !== 'USER') throw new Refusal('用户不存在', 404, 404)
  if (targetId === userId) throw new Refusal(kind === 'follow' ? '不能关注自己' : '不能拉黑自己')
  if (kind === 'follow' && isBlockedBetween(userId, targetId)) throw new Refusal('暂时无法关注对方', 403, 403)
}

/** Sets the mark or takes it away; true when it is set now. */
export function toggleMark(kind: MarkKind, userId: string, target: Target): boolean {
  const wasSet = hasMark(kind, userId, target)
  if (wasSet) removeMark(kind, userId, target)
  else setMark(kind, userId, target)
  return !wasSet
}
