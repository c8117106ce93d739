import { findAccount, findByPhone, grantRole } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { toBeijingTime } from '@server/base/beijingTime'
import { notify } from '@server/base/notify'
import { readBody, readText } from '@server/base/readBody'
import { daysAgo } from '@server/base/records'
import { answerPage } from '@server/business/merchant/office/answerPage'
import { auditLog, noteAudit } from '@server/business/merchant/office/audit'
import { findOwnShop, needShop, type Seat } from '@server/business/merchant/office/shops'
import { type Context, Hono } from 'hono'
import type { ShopAuditEntry, ShopMember } from '@/business/merchant/staff/staffApi'
import { maskPhone } from '@/core/format'

const nameOf = (userId: string) => findAccount(userId)?.nickname ?? '已注销用户'

function needOwner(c: Context, deed: string): Seat {
  const seat = needShop(c)
  if (seat.role !== 'OWNER') throw new Refusal(`仅店主可${deed}`, 403, 403)
  return seat
}

export const routes = new Hono()

routes.get('/merchant-backend/members', (c) => {
  const { shop, user } = needShop(c)
  const members = [{ userId: shop.id, createdAt: shop.openedAt }, ...shop.staff].map(
    ({ userId, createdAt }): ShopMember => ({
      userId,
      nickname: nameOf(userId),
      avatar: findAccount(userId)?.avatar,
      phone: maskPhone(findAccount(userId)?.phone),
      role: userId === shop.id ? 'OWNER' : 'OPERATOR',
      createdAt: toBeijingTime(createdAt),
      isCurrent: userId === user.id,
    }),
  )
  return c.json(success(members))
})

routes.post('/merchant-backend/members', async (c) => {
  const seat = needOwner(c, '添加操作员')
  const { shop } = seat
  const person = findByPhone(readText((await readBody(c)).phone))
  if (!person) throw new Refusal('该手机号尚未注册本平台')
  const theirShop = findOwnShop(person.id)
  if (person === seat.user) throw new Refusal('你是店主，无需添加自己')
  if (theirShop === shop) return c.json(success()) // sent again, as after a lost answer
  if (theirShop) throw new Refusal('对方已在经营其他店铺')
  shop.staff.push({ userId: person.id, createdAt: daysAgo(0) })
  grantRole(person, 'MERCHANT', shop.id) // their way into the back office
  notify(person.id, {
    type: 'SYSTEM',
    targetType: 'SHOP_DESK',
    title: `你已成为「${shop.shopName}」的操作员`,
    content: '可在「我的」进入商家工作台。',
  })
  noteAudit(seat, '添加操作员', person.nickname)
  return c.json(success())
})

routes.delete('/merchant-backend/members/:userId', (c) => {
  const seat = needOwner(c, '移除操作员')
  const { shop } = seat
  const id = c.req.param('userId')
  if (!shop.staff.some(({ userId }) => userId === id)) throw new Refusal('操作员不存在', 404, 404)
  shop.staff = shop.staff.filter(({ userId }) => userId !== id)
  const person = findAccount(id)
  if (person)
    person.roles = person.roles.filter(
      ({ roleType, bindId }) => roleType !== 'MERCHANT' || bindId !== shop.id,
    )
  noteAudit(seat, '移除操作员', nameOf(id))
  return c.json(success())
})

routes.get('/merchant-backend/members/audit', (c) => {
  const { shop } = needOwner(c, '查看操作审计')
  return answerPage(
    c,
    auditLog.records.filter(({ shopId }) => shopId === shop.id),
    ({ id, userId, action, target, createdAt }): ShopAuditEntry => ({
      id,
      operatorName: nameOf(userId),
      action,
      target,
      createdAt: toBeijingTime(createdAt),
    }),
  )
})
