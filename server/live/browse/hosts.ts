import { describePerson, findAccount, hasRole, teaMasterId } from '@server/base/accounts'
import { chengBoheng, heYiqin, luZhibai, qingnang, suMing, tingsong, zhouWanqing } from '@server/base/authors'
import { fellows } from '@server/base/fellows'
import { countLikesFor } from '@server/circles/people/published'
import { sowMarks } from '@server/content/marks'
import { rateHost } from '@server/live/office/reviews'
import { countShownOnline } from '@server/live/office/settings'
import { countFollowers } from '@server/live/rooms/describeRoom'
import { inListOrder, listRoomsOf, listShownRooms, type Room } from '@server/live/rooms/rooms'
import type { LiveHostItem } from '@/live/service/browseRecords'

/** How the hosts stood before the server started. */
const standings = [
  { host: chengBoheng, followers: 38 },
  { host: zhouWanqing, followers: 33 },
  { host: luZhibai, followers: 29 },
  { host: { id: teaMasterId }, followers: 27 },
  { host: qingnang, followers: 24 },
  { host: suMing, followers: 19 },
  { host: tingsong, followers: 16 },
  { host: heYiqin, followers: 12 },
]

fellows.forEach(({ id }, place) => {
  const followed = standings.filter(({ followers }) => place < followers).map(({ host }) => host.id)
  sowMarks('follow', id, 'user', followed)
})

export function isVerified(hostId: string): boolean {
  const account = findAccount(hostId)
  return !!account && (account.identityVerified || hasRole(account, 'LECTURER'))
}

/** The host of a room. */
export function describeHost({ hostId }: Room) {
  const { nickname, avatar } = describePerson(hostId)
  return { hostId, hostName: nickname, hostAvatar: avatar, hostFollowers: countFollowers(hostId) }
}

/** Each host with the room that a tap opens: the one on air, else the next, else the latest replay. */
export function listHosts(userId: string | undefined): (LiveHostItem & { hostId: string })[] {
  const shown = listShownRooms(userId).sort(inListOrder)
  return [...new Set(shown.map(({ hostId }) => hostId))].map((hostId) => {
    const own = shown.filter((room) => room.hostId === hostId)
    const [room] = own
    const held = listRoomsOf(hostId).filter(({ status }) => status !== 'WAITING')
    const { nickname, avatar, bio } = describePerson(hostId)
    return {
      id: room.id,
      roomStatus: room.status,
      hostId,
      name: nickname,
      avatar,
      cover: room.cover,
      specialty: bio,
      tags: [...new Set(own.flatMap(({ tags }) => tags))],
      isLive: room.status === 'LIVING',
      viewerCount: countShownOnline(room, userId),
      verified: isVerified(hostId),
      followers: countFollowers(hostId),
      likes: countLikesFor(hostId),
      rating: rateHost(hostId),
      liveCount: held.length,
    }
  })
}
