import { waitForReview } from '@server/base/later'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { keep } from '@server/base/records'
import { needCircle, tellAbout } from '@server/circles/browse/circles'
import { findOwnerId } from '@server/circles/browse/memberships'
import { warn } from '@server/circles/governance/sanctions'
import type { Post } from './postRecord'

/** What waits for review lies apart from the posts, so that no list, count or feed can show it. */
export const heldPosts = keep((): Post[] => [])

/** The desk decides in the managers' place. A post that is refused is a strike for its author. */
export function holdPost(
  post: Post,
  { name, why, publish }: { name: string; why: string; publish(): void },
): void {
  const circle = needCircle(post.circleId)
  const content = `「${name}」· ${why}`
  heldPosts.records.push(post)
  tellAbout(circle, post.authorId, { title: '你的帖子正在审核，通过后展示', content })
  tellAbout(circle, findOwnerId(circle.id), { title: '有一条帖子转入人工审核', content })

  /** False when it has gone meanwhile, with its author's account. */
  function release(): boolean {
    const isHeld = heldPosts.records.includes(post)
    heldPosts.records = heldPosts.records.filter((one) => one !== post)
    return isHeld
  }
  waitForReview({
    id: `post-${post.id}`,
    title: `帖子「${name}」`,
    userId: post.authorId,
    targetType: 'CIRCLE',
    targetId: circle.id,
    approve: () => release() && publish(),
    refuse: (reason) =>
      release() && warn(circle.id, post.authorId, { reason, evidence: post.content.slice(0, 200) }),
  })
}

addPersonalData('posts', 'heldPosts', ownRecords(heldPosts))
