import { describePerson } from '@server/base/accounts'
import { type CountedPost, listCountedPosts, type Membership } from '@server/circles/browse/circles'
import { circleLevels } from '@/circles/growth/levels'
import { countStreak, listCheckins } from './checkins'

const expFor = { post: 10, like: 2 }

/** The oldest first. Who measures many members reads the posts once and hands them in. */
export const listPostsOf = ({ circleId, userId }: Membership, all: CountedPost[] = listCountedPosts()) =>
  all
    .filter((post) => post.circleId === circleId && post.authorId === userId)
    .sort((one, other) => one.createdAt.localeCompare(other.createdAt))

/** Experience has no records of its own: it is what check-ins, posts and likes add up to. */
export function measure(member: Membership, allPosts?: CountedPost[]) {
  const posts = listPostsOf(member, allPosts)
  const likes = posts.reduce((sum, post) => sum + post.likes, 0)
  const checkinExp = listCheckins(member).reduce((sum, { expGained }) => sum + expGained, 0)
  const totalExp = checkinExp + posts.length * expFor.post + likes * expFor.like
  const { level, name, minXp, maxXp } =
    circleLevels.findLast((one) => totalExp >= one.minXp) ?? circleLevels[0]
  const { nickname, avatar } = describePerson(member.userId)
  return {
    userId: member.userId,
    nickname,
    avatar,
    level,
    levelName: name,
    totalExp,
    nextLevelMinExp: maxXp ?? minXp,
    isMax: !maxXp,
    progressPercent: maxXp ? Math.floor(((totalExp - minXp) / (maxXp - minXp)) * 100) : 100,
    posts: posts.length,
    likes,
    joinedDays: Math.floor((Date.now() - Date.parse(member.joinedAt)) / 86_400_000),
    checkinStreak: countStreak(member),
    checkinExp,
  }
}

export type Standing = ReturnType<typeof measure>
