import { needUser, readerId } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { waitForReview } from '@server/base/later'
import { notify } from '@server/base/notify'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { readBody, readText, readWords } from '@server/base/readBody'
import { daysAgo, keep } from '@server/base/records'
import { reachThing, toTarget } from '@server/catalogue/catalogue'
import { Hono } from 'hono'
import type { ContentReport } from '@/discovery/complaints/contentReport'

type Complaint = ContentReport & { userId: string }

/** The newest first. */
const complaints = keep((): Complaint[] => [
  {
    id: 'JB26090417',
    userId: readerId,
    targetType: 'COMMENT',
    targetId: '7c1d90e2-55b3-4f0a-9a41-0d6be2f3a8c7',
    reason: '【欺诈行为】在评论里留联系方式，说花八百八十八元就能“改运消灾”，已经连着回复了好几位新人。',
    status: 'PROCESSED',
    result: 'DELETE_CONTENT',
    createdAt: daysAgo(5.2),
    processedAt: daysAgo(4.9),
  },
  {
    id: 'JB26081102',
    userId: readerId,
    targetType: 'PRODUCT',
    targetId: '5005',
    reason: '【侵权内容】这部影印本的书影，和我在图书馆网站上见到的一模一样。',
    status: 'DISMISSED',
    result: 'DISMISS:该书影印自宋刻本，原书早已进入公有领域，商家也出示了底本的使用许可。谢谢你的细心。',
    createdAt: daysAgo(21.4),
    processedAt: daysAgo(20.1),
  },
])
addPersonalData('profile', '我的举报', ownRecords(complaints, ['result']))

const describeComplaint = ({ userId, ...report }: Complaint): ContentReport => report
const listOwn = (userId: string) => complaints.records.filter((one) => one.userId === userId)

export const routes = new Hono()

routes.post('/audit/reports', async (c) => {
  const [user, body] = [needUser(c), await readBody(c)]
  const [targetType, targetId] = [readText(body.targetType).toUpperCase(), readText(body.targetId)]
  const reason = readWords(body.reason, '举报理由', 2000)
  const thing = reachThing(toTarget(targetType, targetId), user.id)
  if (thing.author?.id === user.id) throw new Refusal('不能举报自己或自己发布的内容')

  // The same words on the same thing are sent again when an answer was lost. Pictures get new addresses on the way.
  const wordsOf = (text: string) => text.split('\n[凭证]')[0]
  const waiting = listOwn(user.id).find(
    (one) => one.status === 'PENDING' && one.targetId === targetId && wordsOf(one.reason) === wordsOf(reason),
  )
  if (waiting) return c.json(success({ report: describeComplaint(Object.assign(waiting, { reason })) }))

  const id = crypto.randomUUID()
  const complaint: Complaint = {
    id,
    userId: user.id,
    targetType,
    targetId,
    reason,
    status: 'PENDING',
    createdAt: daysAgo(0),
  }
  complaints.records.unshift(complaint)
  const close = (status: string, result: string) =>
    Object.assign(complaint, { status, result, processedAt: daysAgo(0) })
  const subject = `${thing.kindName}「${thing.title}」`
  waitForReview({
    id: `complaint-${id}`,
    title: `对${subject}的举报`,
    userId: user.id,
    targetType: 'REPORT',
    targetId: id,
    approve() {
      close('PROCESSED', 'WARN_USER')
      const content = `你的${subject}经核查不符合平台内容规范，请尽快修改。`
      if (thing.author)
        notify(thing.author.id, { type: 'AUDIT', title: '内容整改提醒', content, ...thing.page })
    },
    refuse: (why) => close('DISMISSED', `DISMISS:${why}`),
  })
  const open = complaints.records.filter((one) => one.status === 'PENDING' && one.targetId === targetId)
  thing.noteReports(new Set(open.map(({ userId }) => userId)).size)
  return c.json(success({ report: describeComplaint(complaint) }))
})

routes.get('/interaction/report/mine', (c) =>
  c.json(success(cutPage(c, listOwn(needUser(c).id).map(describeComplaint)))),
)

routes.get('/interaction/report/mine/:id', (c) => {
  const complaint = listOwn(needUser(c).id).find(({ id }) => id === c.req.param('id'))
  if (!complaint) throw new Refusal('记录可能不存在，或你无权查看', 404, 404)
  return c.json(success(describeComplaint(complaint)))
})
