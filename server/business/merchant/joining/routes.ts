import { grantRole, needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { toBeijingTime } from '@server/base/beijingTime'
import { waitForReview } from '@server/base/later'
import { readBody } from '@server/base/readBody'
import { daysAgo } from '@server/base/records'
import { makeShop, shops } from '@server/business/merchant/office/shops'
import { type Context, Hono } from 'hono'
import type { MerchantApplication, MerchantDepositInfo } from '@/business/merchant/joining/application'
import { agreement } from './agreement'
import { type Application, applications, findApplication } from './applications'
import { readApplication } from './readApplication'

const statusByReview = {
  DRAFT: 'DRAFT',
  PENDING: 'PENDING_REVIEW',
  APPROVED: 'AGREEMENT_PENDING',
  REJECTED: 'REVIEW_FAILED',
}

const findShop = (ownerId: string) => shops.records.find(({ id }) => id === ownerId)

/** An open shop goes on trading while its new papers are looked at. */
function describeApplication({
  userId,
  review,
  contactPhone,
  consentAt,
  ...facts
}: Application): MerchantApplication {
  const shop = findShop(userId)
  return {
    ...facts,
    status: shop?.status ?? statusByReview[review],
    privacyConsentAt: toBeijingTime(consentAt),
    complianceDeclarationAt: toBeijingTime(consentAt),
    createdAt: toBeijingTime(facts.createdAt),
    reviewedAt: toBeijingTime(facts.reviewedAt),
    openedAt: toBeijingTime(shop?.openedAt),
  }
}

function needApplication(c: Context): Application {
  const application = findApplication(needUser(c).id)
  if (!application) throw new Refusal('入驻申请不存在', 404, 404)
  return application
}

export const routes = new Hono()

routes.get('/merchant/application', (c) => c.json(success(describeApplication(needApplication(c)))))

routes.post('/merchant/apply', async (c) => {
  const { id: userId } = needUser(c)
  const body = await readBody(c)
  if (findApplication(userId)) throw new Refusal('入驻申请已存在')
  applications.records.push({
    ...readApplication(body),
    userId,
    review: 'DRAFT',
    consentAt: daysAgo(0),
    createdAt: daysAgo(0),
  })
  return c.json(success())
})

routes.put('/merchant/application', async (c) => {
  const application = needApplication(c)
  const body = await readBody(c)
  if (application.review === 'PENDING') throw new Refusal('申请已提交，请等待审核')
  Object.assign(application, readApplication(body, application), { review: 'DRAFT', consentAt: daysAgo(0) })
  return c.json(success())
})

routes.post('/merchant/submit', (c) => {
  const application = needApplication(c)
  const { userId, review, shopName } = application
  if (review !== 'DRAFT') throw new Refusal('申请已提交，请勿重复提交')
  Object.assign(application, { review: 'PENDING', rejectReason: undefined, createdAt: daysAgo(0) })
  const decide = (verdict: Application['review'], rejectReason?: string) =>
    Object.assign(application, { review: verdict, rejectReason, reviewedAt: daysAgo(0) })
  waitForReview({
    id: `merchant-${userId}`,
    targetType: 'SHOP_APPLICATION',
    title: `「${shopName}」的${findShop(userId) ? '资质更新' : '入驻申请'}`,
    userId,
    approve: () => decide('APPROVED'),
    refuse: (reason) => decide('REJECTED', reason),
  })
  return c.json(success())
})

routes.get('/merchant/agreement-preview', (c) => {
  needUser(c)
  return c.json(success(agreement))
})

routes.get('/merchant/deposit-info', (c) => {
  needUser(c)
  return c.json(success({ depositAmount: 0, waived: true, depositPaid: false } satisfies MerchantDepositInfo))
})

routes.post('/merchant/sign-agreement', async (c) => {
  const { userId, review, shopName, shopIntro = '' } = needApplication(c)
  const { version, agreed } = await readBody(c)
  if (findShop(userId)) return c.json(success())
  if (review !== 'APPROVED') throw new Refusal('入驻申请通过审核后才能签约')
  if (agreed !== true) throw new Refusal('请先同意协议')
  if (version !== agreement.version) throw new Refusal('协议已更新，请重新阅读后签署')
  shops.records.push(makeShop(userId, { shopName, shopIntro: shopIntro.slice(0, 120), shopLogo: '' }))
  grantRole(needUser(c), 'MERCHANT')
  return c.json(success())
})
