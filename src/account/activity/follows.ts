export interface ServerPerson {
  id: string | number
  nickname: string
  avatar: string
}

export interface FollowEntry {
  id: string
  name: string
  avatar: string
  /** The signed-in person follows this one. */
  isFollowing: boolean
  isFollowedBy: boolean
}

export function joinFollows(following: Partial<ServerPerson>[], followers: Partial<ServerPerson>[]) {
  const [followed, fans] = [following, followers].map((people) => new Set(people.map(({ id }) => String(id))))
  const toEntry = ({ id, nickname, avatar }: Partial<ServerPerson>): FollowEntry => ({
    id: String(id),
    name: nickname || '用户',
    avatar: avatar ?? '',
    isFollowing: followed.has(String(id)),
    isFollowedBy: fans.has(String(id)),
  })
  return { following: following.map(toEntry), followers: followers.map(toEntry) }
}
