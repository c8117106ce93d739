import type { Review } from '@server/business/offline/visit/reviews'
import { plannedCourses } from './courses'
import { pickFellows } from './registrations'
import { schedule } from './schedule'

const written: Record<string, [rating: number, content?: string][]> = {
  9831: [
    [5, '背了三十年的“学而时习之”，头一回知道“时”字还有“按时”一解。一个下午只讲三句话，竟不觉得慢。'],
    [5, '先生不急着给答案，把何晏和朱子的注并排抄在黑板上，让我们自己挑。'],
    [4, '讲得好。只是后排有点听不清，建议早些到。'],
    [5],
    [5, '带十二岁的女儿一起来的。回家路上她问我“人不知而不愠”是不是很难，我说是。'],
    [4, '问答只有半小时，举了两次手没轮上。'],
    [5, '散课后在藏书阁借了一本《论语集释》，没要押金。'],
    [5, '“说”与“乐”的分别讲得极清楚：一个在心里，一个在外面。'],
    [3, '内容适合初学，读过几遍《论语》的人可能觉得浅。'],
    [5, '一屋子人齐声念原文，很久没有这样读过书了。'],
    [4, '山上不好停车，坐公交到万松岭再走上去反而快。'],
    [5, '下一章什么时候讲？'],
  ],
  9832: [
    [5, '老师把我的笔抽走了三次，说能被抽走才算握得对。回家抄了一个钟头，肩膀真的不酸了。'],
    [4, '人少，每个人都照顾得到。要是能再多写半小时就好了。'],
    [5, '原来问题出在桌子太高。'],
  ],
  9835: [
    [5, '第一张扑墨太湿，洇成一团；第三张揭下来的时候，砖上的字一个个都站起来了。'],
    [4, '很有意思，记得穿深色衣服。'],
  ],
}

export const makeFirstReviews = () =>
  plannedCourses.flatMap((planned) => {
    const reviews = written[planned.id] ?? []
    const authors = pickFellows(planned.id, reviews.length)
    const end = Date.parse(schedule(planned).endTime)
    return reviews.map(
      ([rating, content], place): Review => ({
        id: `${planned.id}-${place}`,
        courseId: planned.id,
        userId: authors[place],
        rating,
        content,
        createdAt: new Date(end + (reviews.length - place) * 20_000_000).toISOString(),
      }),
    )
  })
