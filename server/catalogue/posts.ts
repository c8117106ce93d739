import { practitionerId, readerId } from '@server/base/accounts'
import { banshan, chengBoheng, luZhibai, suMing, wuLi, zhouWanqing } from '@server/base/authors'
import { daysAgo, keep } from '@server/base/records'

/** What somebody wrote in a circle. */
export interface CataloguePost {
  id: string
  content: string
  authorId: string
  circleId: string
  circleName: string
  likeCount: number
  createdAt: string
}

const firstId = 7001

const rows: [content: string, author: { id: string }, circleId: string, circleName: string, likes: number][] =
  [
    ['庭前柏子落了一地。今日抄《心经》第三十七遍，终于不再数字数了。', banshan, '105', '晨课抄经', 214],
    ['读到“君子坦荡荡”，想起父亲。他一辈子没读过这句，却做到了。', { id: readerId }, '103', '论语晨读', 389],
    [
      '同一个时辰生的两个人，为什么命不同？我的回答是：因为你问的是命，他们过的是日子。',
      { id: practitionerId },
      '101',
      '子平命理研习社',
      526,
    ],
    ['今天临《张迁碑》，写坏了十七张，第十八张的“君”字忽然站住了。', wuLi, '105', '晨课抄经', 173],
    ['剥卦到复卦，只隔着一个坤。最难的那一段，原来什么也没有。', chengBoheng, '106', '一日一卦', 342],
    ['雪停了，去后山收了半坛雪水，留着清明煮新茶。', suMing, '107', '茶事与器物', 268],
    ['孩子问，“床前明月光”的床是哪张床。我们为此在井边坐了一晚。', zhouWanqing, '108', '亲子读诗', 451],
    ['坐诊这些年，和病人说得最多的一句话是：把手机放到客厅去睡。', luZhibai, '109', '节气养生', 305],
    ['卜了一卦问要不要辞职，得“需”。饮食宴乐。于是先去吃了碗面。', { id: readerId }, '106', '一日一卦', 617],
    ['磨墨的时候最像在想事情，其实什么都没想。', wuLi, '105', '晨课抄经', 198],
  ]

export const posts = keep((): CataloguePost[] =>
  rows.map(([content, author, circleId, circleName, likeCount], index) => ({
    id: String(firstId + index),
    content,
    authorId: author.id,
    circleId,
    circleName,
    likeCount,
    createdAt: daysAgo(index * 0.7),
  })),
)
