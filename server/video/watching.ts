import { readFile } from 'node:fs/promises'
import { currentUser, describePerson, needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { servePieces } from '@server/base/servePieces'
import { countMarks, hasMark, isFollowing, setMark, toggleMark } from '@server/content/marks'
import { Hono } from 'hono'
import { formatSeconds } from '@/core/format'
import './firstComments'
import type { Video } from './videoRecord'
import { countLikes, countPlays, describeVideo, listVideos, reachVideo, targetOf } from './videos'

export const routes = new Hono()

const mostPlayedFirst = (one: Video, other: Video) => countPlays(other) - countPlays(one)

routes.get('/videos', (c) => {
  const userId = currentUser(c)?.id
  const { items, total } = cutPage(c, listVideos(userId))
  return c.json(success({ videos: items.map((video) => describeVideo(video, userId)), total }))
})

routes.get('/videos/items', (c) => {
  const [userId, sort] = [currentUser(c)?.id, c.req.query('sort')]
  const listed = listVideos(userId).filter(
    ({ authorId }) => sort !== 'follow' || isFollowing(userId, authorId),
  )
  const items = cutPage(c, sort === 'hot' ? listed.sort(mostPlayedFirst) : listed).items.map((video) => {
    const { id, title, coverUrl, videoUrl, duration, authorId } = video
    const { nickname: name, avatar } = describePerson(authorId)
    return {
      ...{ id, title, coverUrl, videoUrl, duration },
      author: { id: authorId, name, avatar, isFollowed: isFollowing(userId, authorId) },
      plays: countPlays(video),
      likes: countLikes(video),
      isLiked: hasMark('like', userId, targetOf(video)),
      isCollected: hasMark('collect', userId, targetOf(video)),
    }
  })
  return c.json(success(items))
})

routes.get('/videos/search', (c) => {
  const { keyword = '', category } = c.req.query()
  const wanted = keyword.toLowerCase().split(/\s+/)
  const hits = listVideos(currentUser(c)?.id).filter(({ title, description, tags, authorId }) => {
    const text = [title, description, ...tags, describePerson(authorId).nickname].join(' ').toLowerCase()
    return wanted.every((word) => text.includes(word)) && (!category || tags.includes(category))
  })
  const { items, total } = cutPage(c, hits.sort(mostPlayedFirst))
  const describeHit = (video: Video) => {
    const { id, title, coverUrl: cover, videoUrl } = video
    const { nickname: author, avatar: authorAvatar } = describePerson(video.authorId)
    const duration = formatSeconds(video.duration)
    return { id, title, cover, videoUrl, author, authorAvatar, duration, views: countPlays(video) }
  }
  return c.json(success({ items: items.map(describeHit), total }))
})

/** The feed reads a film when it comes to be played: that is its play. */
routes.get('/videos/:id', (c) => {
  const userId = currentUser(c)?.id
  const video = reachVideo(c.req.param('id'), userId)
  if (userId && userId !== video.authorId) setMark('view', userId, targetOf(video))
  return c.json(success(describeVideo(video, userId)))
})

routes.post('/videos/:id/like', (c) => {
  const userId = needUser(c).id
  const video = reachVideo(c.req.param('id'), userId)
  const liked = toggleMark('like', userId, targetOf(video))
  return c.json(success({ liked, likeCount: countLikes(video) }))
})

routes.post('/videos/:id/collect', (c) => {
  const userId = needUser(c).id
  const target = targetOf(reachVideo(c.req.param('id'), userId))
  const collected = toggleMark('collect', userId, target)
  return c.json(success({ collected, collectCount: countMarks('collect', target) }))
})

routes.post('/videos/:id/share', (c) => {
  reachVideo(c.req.param('id'), currentUser(c)?.id).shares++
  return c.json(success())
})

routes.get('/short-films/:file{[a-zA-Z]+\\.(?:mp4|webp)}', async (c) => {
  const name = c.req.param('file')
  const file = await readFile(new URL(`./films/${name}`, import.meta.url)).catch(() => {
    throw new Refusal('文件不存在', 404, 404)
  })
  c.header('Cache-Control', 'max-age=86400')
  return servePieces(c, file, name.endsWith('.mp4') ? 'video/mp4' : 'image/webp')
})
