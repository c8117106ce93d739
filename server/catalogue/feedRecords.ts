import { findAccount } from '@server/base/accounts'
import { agents } from './agents'
import { articles } from './articles'
import { chartTools } from './chartTools'
import { classics } from './classics'
import { courses } from './courses'
import { filmAddress } from './films'
import { lives } from './lives'
import { posts } from './posts'
import { products } from './products'
import { videos } from './videos'

/** One thing of the catalogue, as the feeds send it. */
export interface FeedRecord {
  id: string
  type: string
  title: string
  subtitle?: string
  cover?: string
  author?: { id: string; name: string; avatar: string }
  metric?: { kind: string; value: number | string }
  payload?: Record<string, unknown>
  reason?: string
  /** How many people came: what the hot channel sorts by. */
  heat: number
}

function describeAuthor(id: string): FeedRecord['author'] {
  const account = findAccount(id)
  return account && { id, name: account.nickname, avatar: account.avatar }
}

/** Each kind in the order of its file. */
export const feedRecords: Record<string, () => FeedRecord[]> = {
  course: () =>
    courses.records.map(({ id, title, intro, teacherId, price, studentCount, reason }) => ({
      id,
      type: 'course',
      title,
      subtitle: intro,
      author: describeAuthor(teacherId),
      metric: { kind: 'students', value: studentCount },
      payload: { price, free: price === 0 },
      reason,
      heat: studentCount * 3,
    })),
  article: () =>
    articles.records.map(
      ({ id, title, excerpt, cover, authorId, readMinutes, reason, category, viewCount }) => ({
        id,
        type: 'article',
        title,
        subtitle: excerpt,
        cover,
        author: describeAuthor(authorId),
        payload: { readMinutes },
        reason: reason ?? category,
        heat: viewCount,
      }),
    ),
  post: () =>
    posts.records.map(({ id, content, authorId, circleName, likeCount }) => ({
      id,
      type: 'post',
      title: content.slice(0, 20),
      subtitle: content,
      author: describeAuthor(authorId),
      payload: { circleName },
      heat: likeCount * 10,
    })),
  video: () =>
    videos.records.map(({ id, title, intro, authorId, duration, playCount }) => ({
      id,
      type: 'video',
      title,
      subtitle: intro,
      author: describeAuthor(authorId),
      payload: { duration, videoUrl: filmAddress },
      heat: playCount / 4,
    })),
  product: () =>
    products.records.map(
      ({ id, title, intro, cover, price, originalPrice, salesCount, stock, tags, isSelected }) => ({
        id,
        type: 'product',
        title,
        subtitle: intro,
        cover,
        payload: { price, originalPrice, salesCount, stock, tags },
        reason: isSelected ? '掌柜严选' : undefined,
        heat: salesCount * 5,
      }),
    ),
  classic: () =>
    classics.records.map(({ id, title, intro, author, dynasty, category, readerCount }) => ({
      id,
      type: 'classic',
      title,
      subtitle: intro,
      payload: { author, dynasty, category },
      heat: readerCount / 5,
    })),
  live: () =>
    lives.records.map(({ id, title, intro, hostId, status, scheduledTime, viewerCount }) => ({
      id,
      type: 'live',
      title,
      subtitle: intro,
      author: describeAuthor(hostId),
      payload: {
        status,
        isLive: status === 'live',
        scheduledTime,
        replayUrl: status === 'replay' ? filmAddress : undefined,
      },
      heat: viewerCount * (status === 'live' ? 12 : 2),
    })),
  agent: () =>
    agents.records.map(({ id, name, description, category, question }, index) => ({
      id,
      type: 'agent',
      title: name,
      subtitle: description,
      payload: { category, question },
      heat: 4000 - index * 300,
    })),
  paipan: () =>
    chartTools.records.map(({ id, title, hint }, index) => ({
      id,
      type: 'paipan',
      title,
      payload: { hint },
      heat: 9000 - index * 1000,
    })),
}

/** How the kinds take turns in the mixed feed. */
const turns =
  'course article classic video post product agent live classic course product article video product classic paipan'.split(
    ' ',
  )

export function listMixedFeed(): FeedRecord[] {
  const left = Object.fromEntries(Object.entries(feedRecords).map(([type, list]) => [type, list()]))
  const mixed: FeedRecord[] = []
  while (Object.values(left).some((list) => list.length))
    for (const type of turns) mixed.push(...left[type].splice(0, 1))
  return mixed
}
