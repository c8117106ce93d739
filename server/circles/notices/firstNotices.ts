import { memberId } from '@server/base/accounts'
import { type Notice, notifications } from '@server/base/notify'
import { daysAgo } from '@server/base/records'
import { firstSanctions } from '@server/circles/governance/firstSanctions'
import { toNotice } from '@server/circles/governance/sanctions'
import { firstArticles } from '@server/circles/posts/firstArticles'
import { audits } from '@server/content/audits'

const toCircle = (targetId: string) => ({ targetType: 'CIRCLE', targetId })

type Told = Omit<Notice, 'type'> & { createdAt: string }

const listTold = (): Told[] => [
  {
    ...toCircle('101'),
    category: 'TRADE',
    title: '「子平命理研习社」会员即将到期',
    content: '到期前续费享老成员价，剩余天数顺延。',
    createdAt: daysAgo(0.1),
  },
  ...firstSanctions()
    .filter(({ userId, appeal }) => userId === memberId && !appeal)
    .map((sanction) => ({ ...toNotice(sanction), createdAt: sanction.createdAt })),
  {
    ...toCircle('103'),
    title: '「论语晨读」更新了公告',
    content: '本周读《述而》。每日六点半领读，先读白文，再看朱注。',
    createdAt: daysAgo(4.3),
  },
]

notifications.sow(() =>
  listTold().map((told, index) => ({
    ...told,
    id: `circle-news-${index + 1}`,
    type: 'SYSTEM',
    userId: memberId,
    isRead: told.createdAt < daysAgo(3),
  })),
)

// The articles that everybody can read have passed their review; the one for members only was meant for all, too.
audits.sow(() =>
  firstArticles()
    .filter(({ isPublished }) => isPublished)
    .map(({ id, authorId, visibility, createdAt }) => ({
      id: `article-${id}`,
      userId: authorId,
      targetType: 'ARTICLE',
      targetId: id,
      createdAt,
      ...(visibility === 'PLATFORM'
        ? { finalStatus: 'APPROVED' }
        : {
            finalStatus: 'REJECTED',
            rejectReason: '文中有完整的生辰与逐条断语，适合圈内研习，暂不向全平台推荐。',
          }),
    })),
)
