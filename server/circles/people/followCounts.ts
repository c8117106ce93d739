import { countMarks, listMarksBy, toPerson } from '@server/content/marks'
import { creatorPartOf } from '@server/video/creatorSettings'

/** A count that the person has chosen not to show is undefined for everybody but them. */
export function countFollows(userId: string, readerId: string | undefined) {
  const { showFollowers, showFollowing } = creatorPartOf(userId).privacy
  const isSelf = userId === readerId
  return {
    followers: isSelf || showFollowers ? countMarks('follow', toPerson(userId)) : undefined,
    following: isSelf || showFollowing ? listMarksBy('follow', userId).length : undefined,
  }
}
