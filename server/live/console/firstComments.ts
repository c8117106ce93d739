import { memberId, physicianId, poetId, readerId } from '@server/base/accounts'
import { banshan, guHuaizhi, heYiqin, suMing, wuLi } from '@server/base/authors'
import { daysAgo } from '@server/base/records'
import { toTarget } from '@server/catalogue/catalogue'
import { comments } from '@server/content/comments'

/** What has been said in the last minutes of the rooms that are on air, the oldest first. */
const talks: Record<string, [userId: string, text: string][]> = {
  6009: [
    [banshan.id, '新壶真要拿豆腐和甘蔗煮吗'],
    [suMing.id, '不必，清水涮净，泡两道茶倒掉就能用'],
    [memberId, '一把壶只泡一种茶，是讲究还是真有道理？'],
    [wuLi.id, '我那把泡过熟普，再泡铁观音，确实串味'],
    [poetId, '听见炭炉响了，好像也坐在旁边'],
    [readerId, '壶盖能拿近一点看看吗'],
    [heYiqin.id, '用完开盖晾干，这一条最要紧，我闷坏过一把'],
    [physicianId, '茶渣别留在壶里过夜，那不叫养壶'],
  ],
  6013: [
    [readerId, '“不亦说乎”的“说”，是读作“悦”吧'],
    [guHuaizhi.id, '是。朱子注“习，鸟数飞也”，也值得一讲'],
    [memberId, '“时习”是按时温习，还是时时去做？'],
    [banshan.id, '年轻时只记得前两句，如今最服“人不知而不愠”'],
    [poetId, '先生慢一点，正在抄'],
  ],
}

comments.sow(() =>
  Object.entries(talks).flatMap(([roomId, rows]) =>
    rows.map(([userId, content], index) => ({
      ...toTarget('live', roomId),
      id: `${roomId}-on-air-${index}`,
      userId,
      content,
      createdAt: daysAgo(((rows.length - index) * 2) / 1440),
      oldLikes: 0,
      isPinned: false,
    })),
  ),
)
