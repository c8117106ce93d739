import { daysAgo } from '@server/base/records'
import { firstCircles, firstMemberships } from '@server/circles/browse/firstCircles'

export interface Announcement {
  id: string
  circleId: string
  userId: string
  content: string
  createdAt: string
}

/** What came before a circle's current one, the newest first. */
const earlier: Partial<Record<string, string[]>> = {
  101: [
    `## 交命例的格式：
近来有几份命例缺了要紧的条件，讨论了半天才发现时辰不对。今后请照下面写。

**必须写明**
1. 公历生日与钟表时间，不必先换算。
2. 出生的城市，以便校正真太阳时。
3. 你自己取的格局与用神，以及理由。
---
• 姓名、单位、住址一律隐去。
• 别人的命例，先征得本人同意。`,
    `拆例改到每周三晚八点
周五晚上不少朋友在路上，自下周起改到周三。赶不上的不必请假，当晚的要点会整理成帖，设为精华。`,
  ],
  103: [
    `## 晨读的三个约定：
新来的朋友多了，把我们一向的读法再说一遍。

**每天一刻钟**
1. 先出声读白文三遍，不看注。
2. 再读朱注，记下与自己想得不同之处。
3. 写一句心得，一句就够。
---
• 缺了一天不必补，从当天那一章接着读。
• 读不懂的原样问出来。“知之为知之，不知为不知，是知也。”`,
    `《雍也》读毕，歇一天
这一篇读了一个月，谢谢每天早起的各位。周日不领读，请各自挑一章最有感触的重读，下周一起读《述而》。`,
  ],
}

export function firstAnnouncements(): Announcement[] {
  const owners = firstMemberships().filter(({ role }) => role === 'OWNER')
  return firstCircles().flatMap(({ id: circleId, announcement }) =>
    [announcement, ...(earlier[circleId] ?? [])].filter(Boolean).map((content, place) => ({
      id: `${circleId}-${place + 1}`,
      circleId,
      userId: owners.find((owner) => owner.circleId === circleId)?.userId ?? '',
      content,
      createdAt: daysAgo(3 + place * 6.3),
    })),
  )
}
