import { keep } from './records'

/** Something that a person has paid for, or been given, and may use. */
export interface Right {
  userId: string
  /** "COURSE", "CIRCLE", "VOICE_MINUTES", "BOT_COUNT" … */
  kind: string
  targetId: string
  /** Of what can be used up. */
  quantity?: number
  /** Of a term that was added to a membership: where the term before it ends. */
  from?: string
  /** Undefined for good. */
  until?: string
  /** The order or the request that gave it. */
  refId: string
}

const seeds: (() => Right[])[] = []

export const rights = keep((): Right[] => seeds.flatMap((seed) => seed()))

/** What people have from the start. */
export function sowRights(seed: () => Right[]): void {
  seeds.push(seed)
  seed().forEach(grantRight)
}

/** Gives once for each reference. */
export function grantRight(right: Right): void {
  if (!rights.records.some(({ refId }) => refId === right.refId)) rights.records.push(right)
}

export const findRights = (userId: string, kind: string, targetId?: string) =>
  rights.records.filter(
    (right) =>
      right.userId === userId &&
      right.kind === kind &&
      (targetId === undefined || right.targetId === targetId) &&
      (!right.until || new Date(right.until) > new Date()),
  )

/** When the last of somebody's terms ends; undefined for who has none. */
export const findTermEnd = (userId: string, kind: string) =>
  findRights(userId, kind)
    .map(({ until }) => until)
    .sort()
    .at(-1)

/** Terms that were added behind this one move up by what was left of it. */
function closeGap({ userId, kind, from, until }: Right): void {
  if (!from || !until) return
  const left = Math.max(0, Date.parse(until) - Math.max(Date.now(), Date.parse(from)))
  const moveUp = (time: string) => new Date(Date.parse(time) - left).toISOString()
  for (const later of findRights(userId, kind))
    if (later.from && later.until && later.from >= until)
      Object.assign(later, { from: moveUp(later.from), until: moveUp(later.until) })
}

/** Takes back what an order gave: the rights whose reference is its id, alone or before a colon. */
export function withdrawRights(orderId: string): void {
  const given = rights.records.filter(({ refId }) => refId === orderId || refId.startsWith(`${orderId}:`))
  rights.records = rights.records.filter((right) => !given.includes(right))
  given.forEach(closeGap)
}

export const hasRight = (userId: string, kind: string, targetId: string) =>
  findRights(userId, kind, targetId).length > 0

const followers: ((fromId: string, toId: string) => void)[] = []

/** For an area that keeps more than the right of what was bought, such as a membership. */
export function onRightsMoved(follow: (fromId: string, toId: string) => void): void {
  followers.push(follow)
}

/** What a guest has bought goes over to their account. */
export function moveRights(fromId: string, toId: string): void {
  for (const right of rights.records) if (right.userId === fromId) right.userId = toId
  for (const follow of followers) follow(fromId, toId)
}
