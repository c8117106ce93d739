import { describePerson } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { inBeijing } from '@server/base/beijingTime'
import { fellows } from '@server/base/fellows'
import { keep } from '@server/base/records'
import { findRoom, needOwnRoom } from '@server/live/rooms/rooms'
import { formatMonthDay } from '@/core/format'
import { passesReviewFilter } from '@/live/office/reviewFilters'
import type { LiveReviewList } from '@/live/service/officeRecords'

// biome-ignore format: a table
const firstReviews: [roomId: string, rating: number, content: string, reply?: string, flagged?: boolean][] = [
  ['6010', 5, '十神的表背了半年没背下来，今晚照着生克推了三遍，竟然不用背了。'],
  ['6010', 4, '讲得清楚，只是最后三个例子太快，第二例还没排完就翻页了。'],
  ['6010', 5, '“七杀只是个名字，不是判词”，这一句解了我多年的心结。', '名字是古人起的，日子是自己过的。'],
  ['6010', 3, '板书的字偏小，手机上分不清“己”和“巳”。'],
  ['6011', 5, '拿自己过去十年逐年去对，比听任何断语都有用。'],
  ['6011', 4, '起运的岁数会算了，余下的时辰怎么折算，希望再讲一次。', '三日折一年，一日折四个月，一个时辰折十天。下次开头补一例。'],
  ['6011', 2, '等了一晚上也没轮到看我的盘，还以为每个人都能问。', '', true],
  ['6011', 5, '不吓人，不许诺，只讲道理。已经推荐给一起学的朋友。'],
  ['6008', 5, '跟着点到第四汤，沫饽真的立起来了。'],
  ['6014', 5, '一张纸画完六十四卦，第一次觉得它们是长出来的。'],
  ['6016', 4, '照着说的午后两点又去看了一次房，客厅果然被前楼挡住了。'],
  ['6006', 5, '从水口一路走到寝堂，才明白每一道门槛都有来历。'],
  ['6006', 4, '边走边拍有些晃，天井那一段很想停下来多看一会儿。'],
  ['6007', 5, '把《寒食雨》和《定风波》放在同一个春天里读，从前没有人这样讲给我听。'],
  ['6015', 4, '起卦的算法跟上了，互卦还得回去再画几遍。'],
]

const reviews = keep(() =>
  firstReviews.map(([roomId, rating, content, reply = '', flagged = false], index) => ({
    id: `live-review-${index + 1}`,
    roomId,
    userId: fellows[index].id,
    rating,
    content,
    reply,
    flagged,
  })),
)

/** The distribution is that of all the host's reviews, whatever the filter. */
export function describeReviews(hostId: string, filter = 'all'): LiveReviewList {
  const all = reviews.records.flatMap(({ roomId, userId, ...review }) => {
    const room = findRoom(roomId)
    if (room?.hostId !== hostId) return []
    return {
      ...review,
      user: describePerson(userId).nickname,
      live: room.title,
      time: formatMonthDay(inBeijing(room.endTime)),
    }
  })
  const dist = [5, 4, 3, 2, 1].map((star) => {
    const count = all.filter(({ rating }) => rating === star).length
    return { star, count, pct: Math.round((count / (all.length || 1)) * 100) }
  })
  return { dist, reviews: all.filter((review) => passesReviewFilter(review, filter)) }
}

/** To one decimal; 0 for a host without reviews. */
export function rateHost(hostId: string): number {
  const all = describeReviews(hostId).reviews
  return Math.round((all.reduce((sum, { rating }) => sum + rating, 0) / (all.length || 1)) * 10) / 10
}

export function replyToReview(hostId: string, reviewId: string, reply: string): void {
  const review = reviews.records.find(({ id }) => id === reviewId)
  if (!review) throw new Refusal('评价不存在', 404, 404)
  needOwnRoom(review.roomId, hostId)
  review.reply = reply
}
