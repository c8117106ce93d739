import { type Account, needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { withdrawFromReview } from '@server/base/later'
import { readBody, readText, readTexts, readWhole, readWords } from '@server/base/readBody'
import { daysAgo } from '@server/base/records'
import { listCatalogue } from '@server/catalogue/catalogue'
import { needMember } from '@server/circles/browse/memberships'
import { findSentAgain } from '@server/circles/posts/sentAgain'
import { waitForAudit } from '@server/content/audits'
import { findUpload } from '@server/core/uploads'
import { findProduct } from '@server/shop/products'
import { Hono } from 'hono'
import { quoteTitle } from '@/core/format'
import { mayPublishEverywhere } from './grants'
import { shareOf } from './sales'
import type { Video } from './videoRecord'
import { describeVideo, findVideo, targetOf, videos } from './videos'

export const routes = new Hono()

/** What the author decides. A film that is changed keeps its files and its reach without being asked for them again. */
function readForm(user: Account, body: Record<string, unknown>, before?: Video) {
  const [circleId, description, videoUrl, coverUrl] = [
    body.circleId,
    body.description,
    body.videoUrl,
    body.coverUrl,
  ].map(readText)
  const visibility: Video['visibility'] = body.visibility === 'PLATFORM' ? 'PLATFORM' : 'CIRCLE_ONLY'
  const title = readWords(body.title, '标题', 50)
  const duration = readWhole(body.duration ?? 0, 0, 60)
  const productIds = [...new Set(readTexts(body.products))].slice(0, 5)

  if (!circleId) throw new Refusal('请选择所属圈子')
  needMember(circleId, user.id)
  const hadReach = before?.visibility === 'PLATFORM' && before.circleId === circleId
  if (visibility === 'PLATFORM' && !hadReach && !mayPublishEverywhere(user, circleId))
    throw new Refusal('这个圈子还没有全平台发布资格', 403, 403)
  if (description.length > 200) throw new Refusal('描述最多 200 字')
  if (duration === undefined) throw new Refusal('视频最长 60 秒')
  if (videoUrl !== before?.videoUrl && !findUpload(videoUrl)?.type.startsWith('video/'))
    throw new Refusal('请先上传视频')
  if (coverUrl && coverUrl !== before?.coverUrl && !findUpload(coverUrl)) throw new Refusal('请重新上传封面')
  if (!productIds.every(findProduct)) throw new Refusal('关联的商品已下架')
  return { circleId, title, description, videoUrl, coverUrl, duration, productIds, visibility }
}

/** The app's lists show only one film of a title. */
function needOwnTitle(title: string, id: string): void {
  if (videos.records.some((other) => other.title === title && other.id !== id))
    throw new Refusal('已有同名视频，换个标题吧')
}

function needOwnVideo(id: string, userId: string): Video {
  const video = findVideo(id)
  if (!video) throw new Refusal('视频不存在或已删除', 404, 404)
  if (video.authorId !== userId) throw new Refusal('只能管理自己的作品', 403, 403)
  return video
}

/** A film is shown at once, and reviewed afterwards. */
function review(video: Video): void {
  waitForAudit({
    ...targetOf(video),
    id: `video-${video.id}`,
    title: `视频${quoteTitle(video.title)}`,
    userId: video.authorId,
    approve() {
      video.status = 'published'
    },
    refuse() {
      video.status = video.status === 'published' ? 'selfOnly' : 'removed'
    },
  })
}

routes.post('/videos', async (c) => {
  const [user, body] = [needUser(c), await readBody(c)]
  const video: Video = {
    ...readForm(user, body),
    id: crypto.randomUUID(),
    authorId: user.id,
    tags: readTexts(body.tags),
    status: 'published',
    shares: 0,
    oldPlays: 0,
    oldLikes: 0,
    createdAt: daysAgo(0),
  }
  // Each attempt uploads the file anew, so its address says nothing.
  const known = findSentAgain(videos.records, video, [
    'title',
    'description',
    'duration',
    'visibility',
    'productIds',
  ])
  if (!known) {
    needOwnTitle(video.title, video.id)
    videos.records.unshift(video)
    review(video)
  }
  return c.json(success(describeVideo(known ?? video, user.id)))
})

routes.put('/videos/:id', async (c) => {
  const [user, body] = [needUser(c), await readBody(c)]
  const video = needOwnVideo(c.req.param('id'), user.id)
  if (video.status === 'removed') throw new Refusal('已下架的作品不能编辑', 403, 403)
  const form = readForm(user, body, video)
  needOwnTitle(form.title, video.id)
  review(Object.assign(video, form))
  return c.json(success(describeVideo(video, user.id)))
})

routes.delete('/videos/:id', (c) => {
  const video = needOwnVideo(c.req.param('id'), needUser(c).id)
  videos.records = videos.records.filter((other) => other !== video)
  withdrawFromReview(`video-${video.id}`)
  return c.json(success())
})

/** What the maker of a film or the writer of an article can link. */
routes.get('/videos/products', (c) => {
  needUser(c)
  const library = listCatalogue('product').map(({ id, title, cover, payload }) => {
    const price = Number(payload?.price)
    return { id, title, cover, price, commission: shareOf(price), stock: findProduct(id)?.stock }
  })
  return c.json(success(library))
})
