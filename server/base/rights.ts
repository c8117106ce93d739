import { keep } from './records'

/** Something that a person has paid for, or been given, and may use. */
export interface Right {
  userId: string
  /** "COURSE", "CIRCLE", "VOICE_MINUTES", "BOT_COUNT" … */
  kind: string
  targetId: string
  /** Of what can be used up. */
  quantity?: number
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
