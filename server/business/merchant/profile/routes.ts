import { success } from '@server/base/answers'
import { toBeijingDate, toBeijingTime } from '@server/base/beijingTime'
import { readBody, readText, readWords } from '@server/base/readBody'
import { summarizeShop } from '@server/business/merchant/figures/figures'
import { type Application, findApplication } from '@server/business/merchant/joining/applications'
import { noteAudit } from '@server/business/merchant/office/audit'
import { needShop, type Seat } from '@server/business/merchant/office/shops'
import { Hono } from 'hono'
import type { MerchantProfile } from '@/business/merchant/office/shop'

const reviewInterval = 182 * 86_400_000

/** The staff learn only that the papers are there. */
function describePapers(application: Application, isOwner: boolean): Partial<MerchantProfile> {
  const { review, reviewedAt, licenseValidUntil, contactName, contactPhone } = application
  const isApproved = review === 'APPROVED'
  const show = (paper?: string) => (isOwner ? paper : paper && '已登记')
  return {
    contactName,
    contactPhone,
    qualificationStatus:
      isApproved && licenseValidUntil && licenseValidUntil < toBeijingDate() ? 'EXPIRED' : review,
    qualificationRejectReason: application.rejectReason,
    qualificationNextReviewAt:
      isApproved && reviewedAt ? toBeijingTime(Date.parse(reviewedAt) + reviewInterval) : undefined,
    businessLicense: show(application.businessLicense),
    unifiedSocialCreditCode: show(application.unifiedSocialCreditCode),
    idCardFront: show(application.idCardFront),
    idCardBack: show(application.idCardBack),
  }
}

function describeProfile({ shop, role: viewerRole }: Seat): MerchantProfile {
  const { id, shopName, shopLogo, shopIntro, status } = shop
  const { rating, totalOrders, totalSales } = summarizeShop(id)
  const application = findApplication(id)
  const papers = application && describePapers(application, viewerRole === 'OWNER')
  return { shopName, shopLogo, shopIntro, status, viewerRole, rating, totalOrders, totalSales, ...papers }
}

export const routes = new Hono()

routes.get('/merchant-backend/profile', (c) => c.json(success(describeProfile(needShop(c)))))

routes.put('/merchant-backend/profile', async (c) => {
  const seat = needShop(c)
  const body = await readBody(c)
  const shopName = readWords(body.shopName, '店铺名称', 20)
  Object.assign(seat.shop, {
    shopName,
    shopLogo: readText(body.shopLogo),
    shopIntro: readText(body.shopIntro).slice(0, 120),
  })
  noteAudit(seat, '修改店铺资料', shopName)
  return c.json(success(describeProfile(seat)))
})
