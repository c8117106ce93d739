import { needUser } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { inBeijing, toBeijingDate } from '@server/base/beijingTime'
import { seededRandom } from '@server/base/seededRandom'
import { countComments } from '@server/content/comments'
import { countMarks, listMarksOn, toPerson } from '@server/content/marks'
import { reckonIncome } from '@server/orders/afterSales/refundable'
import { Hono } from 'hono'
import { formatMonthDay } from '@/core/format'
import { listSales, shareOf, sumShares } from './sales'
import type { Video } from './videoRecord'
import { countLikes, countPlays, listWorks, targetOf } from './videos'

/** What a creator's films have brought. */
export const routes = new Hono()

const sum = (numbers: number[]) => numbers.reduce((total, number) => total + number, 0)
const ageOf = ({ createdAt }: { createdAt: string }) =>
  Math.floor((Date.now() - Date.parse(createdAt)) / 86_400_000)
const ofAge = <T extends { createdAt: string }>(records: T[], days: number) =>
  records.filter((record) => ageOf(record) === days)

/** What a film has had before the server started is spread over its days, and slowly ebbs. */
function countOnDay(video: Video, kind: 'view' | 'like', days: number): number {
  const random = seededRandom(video.id)
  const weights = Array.from({ length: ageOf(video) + 1 }, (_, day) => 0.96 ** day * (6 + random(6)))
  const share = (weights[ageOf(video) - days] ?? 0) / sum(weights)
  const old = kind === 'view' ? video.oldPlays : video.oldLikes
  return Math.round(old * share) + ofAge(listMarksOn(kind, targetOf(video)), days).length
}

const describeWork = (video: Video) => ({
  id: video.id,
  title: video.title,
  views: countPlays(video),
  likes: countLikes(video),
})

routes.get('/videos/creator/overview', (c) => {
  const { id } = needUser(c)
  return c.json(
    success({
      followers: countMarks('follow', toPerson(id)),
      totalViews: sum(listWorks(id).map(countPlays)),
      totalLikes: sum(listWorks(id).map(countLikes)),
      totalEarnings: sumShares(listSales(id)),
    }),
  )
})

routes.get('/videos/creator/videos', (c) => {
  const works = listWorks(needUser(c).id).map((video) => ({
    ...describeWork(video),
    cover: video.coverUrl,
    videoUrl: video.videoUrl,
    comments: countComments(targetOf(video), video.authorId),
    publishTime: toBeijingDate(video.createdAt),
    status: video.status === 'removed' ? 'removed' : 'published',
    selfOnly: video.status === 'selfOnly',
  }))
  return c.json(success(works))
})

routes.get('/videos/creator/analytics', (c) => {
  const { id } = needUser(c)
  const [works, sales] = [listWorks(id), listSales(id)]
  const viewTrend = Array.from({ length: works.length ? 30 : 0 }, (_, index) => 29 - index).map((days) => ({
    views: sum(works.map((video) => countOnDay(video, 'view', days))),
    likes: sum(works.map((video) => countOnDay(video, 'like', days))),
    followers: ofAge(listMarksOn('follow', toPerson(id)), days).length,
    earnings: sumShares(ofAge(sales, days)),
  }))
  const videoMetrics = works.map((video) => ({
    ...describeWork(video),
    earnings: sumShares(sales.filter(({ videoId }) => videoId === video.id)),
  }))
  return c.json(success({ viewTrend, videoMetrics }))
})

routes.get('/videos/creator/revenue', (c) => {
  const { id } = needUser(c)
  return c.json(success({ totalRevenue: sumShares(listSales(id)), withdrawable: reckonIncome(id).available }))
})

routes.get('/videos/creator/earnings/preview', (c) => {
  const records = listSales(needUser(c).id).map(({ title, turnover, createdAt }) => ({
    type: '带货分成',
    product: title,
    time: formatMonthDay(inBeijing(createdAt)),
    amount: shareOf(turnover),
  }))
  return c.json(success(records))
})

routes.get('/videos/creator/sales', (c) => {
  const rows = listSales(needUser(c).id).map(({ title, image, turnover, createdAt }) => ({
    title,
    image,
    sales: turnover,
    time: formatMonthDay(inBeijing(createdAt)),
    revenue: shareOf(turnover),
  }))
  return c.json(success(rows))
})
