import { Refusal } from '@server/base/answers'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { keep } from '@server/base/records'
import { type Circle, circles } from '@server/circles/browse/circles'
import { listMembers } from '@server/circles/browse/memberships'
import { firstNotices } from './firstTalks'
import { toGroupId } from './messageRecord'
import { announce } from './news'

export type GroupRole = 'Owner' | 'Admin' | 'Member'

/** What has been changed in a group. All else is its circle's. */
interface GroupChanges {
  name?: string
  notification?: string
  ownerId?: string
  isDismissed?: boolean
}

/** The same for a member. It goes with the membership, so who joins the circle anew is in its group again. */
interface SeatChanges {
  membershipId: string
  userId: string
  isAdmin?: boolean
  nameCard?: string
  hasLeft?: boolean
}

const groupChanges = keep(() => new Map<string, GroupChanges>())
const seatChanges = keep((): SeatChanges[] => [])

const roleOrder: GroupRole[] = ['Owner', 'Admin', 'Member']

function openGroup(circle: Circle) {
  const id = toGroupId(circle.id)
  const changes = groupChanges.records.get(id) ?? {}
  const seats = listMembers(circle.id)
    .map((one) => ({ ...one, ...seatChanges.records.find(({ membershipId }) => membershipId === one.id) }))
    .filter(({ hasLeft }) => !hasLeft)
  // An owner who has left the circle gives the group back to the circle's own.
  const owner =
    seats.find(({ userId }) => userId === changes.ownerId) ?? seats.find(({ role }) => role === 'OWNER')
  const members = seats.map((seat) => {
    const isAdmin = seat.isAdmin ?? ['ADMIN', 'PARTNER'].includes(seat.role)
    const role: GroupRole = seat === owner ? 'Owner' : isAdmin ? 'Admin' : 'Member'
    return { membershipId: seat.id, userId: seat.userId, nameCard: seat.nameCard ?? '', role }
  })
  return {
    id,
    name: circle.name,
    avatar: circle.cover,
    notification: firstNotices[circle.id] ?? '',
    ...changes,
    ownerId: owner?.userId ?? '',
    members: members.sort((one, other) => roleOrder.indexOf(one.role) - roleOrder.indexOf(other.role)),
  }
}

/** Each circle has one group, of its members. */
export type Group = ReturnType<typeof openGroup>
export type GroupSeat = Group['members'][number]

export function findGroup(groupId: string): Group | undefined {
  const circle = circles.records.find(({ id }) => toGroupId(id) === groupId)
  return circle && openGroup(circle)
}

export const findSeat = (group: Group | undefined, userId: string) =>
  group?.members.find((seat) => seat.userId === userId)

export const listGroupsOf = (userId: string) =>
  circles.records.map(openGroup).filter((group) => !group.isDismissed && findSeat(group, userId))

/** Refuses a group that is gone, and everybody who is not in it with one of these roles. */
export function needGroup(groupId: string, userId: string, roles = roleOrder) {
  const group = findGroup(groupId)
  if (!group || group.isDismissed) throw new Refusal('群聊不存在或已解散', 404, 404)
  const seat = findSeat(group, userId)
  if (!seat) throw new Refusal('你不在这个群聊中', 403, 403)
  if (!roles.includes(seat.role)) throw new Refusal('你在本群没有这项权限', 403, 403)
  return { group, seat }
}

export const audienceOf = ({ members }: Group) => members.map(({ userId }) => userId)

export function changeGroup(group: Group, changes: GroupChanges): void {
  groupChanges.records.set(group.id, { ...groupChanges.records.get(group.id), ...changes })
  announce(audienceOf(group))
}

export function changeSeat({ membershipId, userId }: GroupSeat, changes: Partial<SeatChanges>): void {
  const known = seatChanges.records.find((one) => one.membershipId === membershipId)
  if (known) Object.assign(known, changes)
  else seatChanges.records.push({ membershipId, userId, ...changes })
  announce([userId])
}

addPersonalData('follows', 'chatGroups', ownRecords(seatChanges))
