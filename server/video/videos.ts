import { describePerson } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { keep, newestFirst } from '@server/base/records'
import { addCatalogueKind, toTarget } from '@server/catalogue/catalogue'
import { findCircle } from '@server/circles/browse/circles'
import { findMember } from '@server/circles/browse/memberships'
import { countComments } from '@server/content/comments'
import { countMarks, hasBlocked, hasMark, isFollowing } from '@server/content/marks'
import { describeProduct, findProduct } from '@server/shop/products'
import { creatorPartOf } from './creatorSettings'
import { firstVideos } from './firstVideos'
import type { Video } from './videoRecord'

export const videos = keep(firstVideos)

export const targetOf = ({ id }: Video) => toTarget('video', id)
export const findVideo = (id?: string) => videos.records.find((video) => video.id === id)

/** Each person counts once. */
export const countPlays = (video: Video) => video.oldPlays + countMarks('view', targetOf(video))
export const countLikes = (video: Video) => video.oldLikes + countMarks('like', targetOf(video))

const isListedFor = ({ status, visibility, circleId }: Video, userId?: string) =>
  status === 'published' && (visibility === 'PLATFORM' || Boolean(findMember(circleId, userId)))

function admit(video: Video | undefined, userId: string | undefined): asserts video {
  if (!video || !(video.authorId === userId || isListedFor(video, userId)))
    throw new Refusal('视频不存在或已下架', 404, 404)
}

export function reachVideo(id: string, userId: string | undefined): Video {
  const video = findVideo(id)
  admit(video, userId)
  return video
}

/** What is there for everybody and in this person's circles, the newest first. */
export const listVideos = (userId: string | undefined) =>
  videos.records
    .filter((video) => isListedFor(video, userId) && !hasBlocked(userId, video.authorId))
    .sort(newestFirst)

export const listWorks = (authorId: string) =>
  videos.records.filter((video) => video.authorId === authorId).sort(newestFirst)

export function describeVideo(video: Video, userId: string | undefined) {
  const { id, title, description, videoUrl, coverUrl, duration, tags, visibility, createdAt } = video
  const itself = targetOf(video)
  const circle = findCircle(video.circleId)
  return {
    ...{ id, title, description, videoUrl, coverUrl, duration, tags, visibility, createdAt },
    user: describePerson(video.authorId),
    circle: circle && { id: circle.id, name: circle.name },
    selfOnly: video.status !== 'published',
    likeCount: countLikes(video),
    collectCount: countMarks('collect', itself),
    commentCount: countComments(itself, userId),
    shareCount: video.shares,
    isLiked: hasMark('like', userId, itself),
    isCollected: hasMark('collect', userId, itself),
    isFollowed: isFollowing(userId, video.authorId),
    products: video.productIds.flatMap((productId) => {
      const product = findProduct(productId)
      if (!product) return []
      const {
        title,
        image,
        effectivePrice: price,
        originalPrice,
        salesCount,
        skus,
      } = describeProduct(product)
      return { productId, title, image, price, originalPrice, salesCount, skus }
    }),
  }
}

addCatalogueKind<Video>('video', {
  name: '视频',
  records: () => videos.records,
  describe(video) {
    const { title, description, authorId, coverUrl, duration, videoUrl } = video
    const viewCount = countPlays(video)
    return {
      title,
      subtitle: description,
      cover: coverUrl || undefined,
      authorId,
      payload: { duration, videoUrl, viewCount },
      heat: viewCount / 4,
    }
  },
  isPublic: (video) => isListedFor(video),
  admit,
  takesComments: ({ authorId }) => creatorPartOf(authorId).privacy.allowComment,
})

addPersonalData('posts', 'videos', ownRecords(videos))
