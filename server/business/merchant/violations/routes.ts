import { Refusal, success } from '@server/base/answers'
import { toBeijingTime } from '@server/base/beijingTime'
import { waitForReview } from '@server/base/later'
import { readBody, readWords } from '@server/base/readBody'
import { daysAgo } from '@server/base/records'
import { answerPage } from '@server/business/merchant/office/answerPage'
import { noteAudit } from '@server/business/merchant/office/audit'
import { tellShop } from '@server/business/merchant/office/notices'
import { needShop, type Shop } from '@server/business/merchant/office/shops'
import { Hono } from 'hono'
import { mayAppeal } from '@/business/merchant/violations/violation'
import { violations } from './violations'

const listViolations = (shop: Shop) => violations.records.filter(({ shopId }) => shopId === shop.id)

export const routes = new Hono()

routes.get('/merchant-backend/violations', (c) =>
  answerPage(c, listViolations(needShop(c).shop), (violation) => ({
    ...violation,
    appealAt: toBeijingTime(violation.appealAt),
    createdAt: toBeijingTime(violation.createdAt),
  })),
)

routes.post('/merchant-backend/violations/:id/appeal', async (c) => {
  const seat = needShop(c)
  const appeal = readWords((await readBody(c)).appeal, '申诉理由', 1000)
  const violation = listViolations(seat.shop).find(({ id }) => id === c.req.param('id'))
  if (!violation) throw new Refusal('违规记录不存在', 404, 404)
  if (violation.appeal === appeal) return c.json(success())
  if (!mayAppeal(violation)) throw new Refusal('该记录已申诉或已处理')
  Object.assign(violation, { appeal, appealAt: daysAgo(0) })
  noteAudit(seat, '提交违规申诉', violation.title)
  const decide = (status: string, title: string, content: string) => {
    violation.status = status
    tellShop(seat.shop.id, { type: 'important', category: '申诉', title, content })
  }
  waitForReview({
    id: `violation-${violation.id}`,
    targetType: 'SHOP_VIOLATIONS',
    title: `「${violation.title}」的申诉`,
    userId: seat.shop.id,
    approve: () => decide('DISMISSED', '申诉成立', `「${violation.title}」的违规记录已撤销。`),
    refuse: (reason) => decide('CONFIRMED', '申诉未获支持', `「${violation.title}」维持原处置：${reason}`),
  })
  return c.json(success())
})
