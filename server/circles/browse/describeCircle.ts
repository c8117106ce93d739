import { describePerson } from '@server/base/accounts'
import { daysAgo } from '@server/base/records'
import { addCatalogueKind } from '@server/catalogue/catalogue'
import { type Circle, circles, listCountedPosts } from './circles'
import { findMember, findOwnerId, listMembers } from './memberships'

/** A circle as every list shows it to this person. */
export function describeCircle(circle: Circle, userId?: string) {
  const { rules, requireRuleAck, announcement, ...shown } = circle
  const posts = listCountedPosts().filter(({ circleId }) => circleId === circle.id)
  const yesterday = daysAgo(1)
  return {
    ...shown,
    categoryLevel1: circle.tags[0] ?? '',
    owner: describePerson(findOwnerId(circle.id)),
    memberCount: listMembers(circle.id).length,
    postCount: posts.length,
    todayActive: posts.filter(({ createdAt }) => createdAt > yesterday).length,
    isJoined: Boolean(findMember(circle.id, userId)),
  }
}

/** A person as posts and lists of this circle show them: with their honour in it. */
export const describeMember = (circleId: string, userId: string) => ({
  ...describePerson(userId),
  title: findMember(circleId, userId)?.title,
})

addCatalogueKind('circle', {
  name: '圈子',
  records: () => circles.records,
  isPublic: ({ isPrivate }) => !isPrivate,
  describe({ id, name, intro, cover, type, price }) {
    const memberCount = listMembers(id).length
    return {
      title: name,
      subtitle: intro,
      cover,
      authorId: findOwnerId(id),
      metric: { kind: 'members', value: memberCount },
      payload: { type, price, memberCount },
      heat: memberCount * 50,
    }
  },
  readText: ({ tags }) => tags,
})
