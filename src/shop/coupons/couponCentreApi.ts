import { path } from '@/core/server/path'
import { getRecord } from '@/core/server/requestClient'
import { couponApi } from './couponApi'
import {
  type CentreCoupon,
  type CouponDetail,
  type CouponTemplate,
  couponTabs,
  listHeldTemplates,
  toCoupon,
  toCouponDetail,
  toCouponTerms,
} from './coupons'

export const couponCentreApi = {
  getCouponDetail: async (couponId: string): Promise<CouponDetail> =>
    toCouponDetail(await getRecord<CouponTemplate>(path`/shop/coupons/${couponId}`)),

  getMyCoupons: async () => ({
    coupons: (await couponApi.fetchMyCoupons()).map(toCoupon),
    tabs: couponTabs,
  }),

  async getCenterCoupons(): Promise<CentreCoupon[]> {
    const mine = couponApi.fetchMyCoupons().catch(() => [])
    const templates = await couponApi.fetchTemplates()
    const held = listHeldTemplates((await mine).map((coupon) => ({ ...coupon, used: false })))
    return templates.map((template) => ({
      id: String(template.id ?? ''),
      ...toCouponTerms(template),
      stock: template.totalCount === -1 ? 9999 : (template.totalCount ?? 0),
      claimed: template.usedCount ?? 0,
      isClaimed: held.has(String(template.id)),
    }))
  },

  claimCoupon: async (couponId: string) => void (await couponApi.claim(couponId)),
}
