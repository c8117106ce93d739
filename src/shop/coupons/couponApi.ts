import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { getJson, getJsonSilent, postJson } from '@/core/server/requestClient'
import { getAccessToken } from '@/core/session/session'
import {
  type ClaimableCoupon,
  type Coupon,
  type CouponStatus,
  type CouponTemplate,
  isForGoods,
  type RawCoupon,
  toClaimableCoupon,
  toCoupon,
} from './coupons'

const extractCouponList = <T>(answer: unknown) => listIn<T>(answer, 'coupons', 'items') as T[]

export const couponApi = {
  async fetchMyCoupons(quiet = false): Promise<RawCoupon[]> {
    return extractCouponList(await (quiet ? getJsonSilent : getJson)('/shop/coupons/my'))
  },

  async fetchTemplates(): Promise<CouponTemplate[]> {
    return extractCouponList(await getJson('/shop/coupons?pageSize=50'))
  },

  /** What can be claimed, also by somebody who is not signed in. */
  async getAvailable(): Promise<ClaimableCoupon[]> {
    const mine = getAccessToken() ? await couponApi.fetchMyCoupons(true).catch(() => []) : []
    const templates = (await couponApi.fetchTemplates()).filter(isForGoods)
    return templates.map((template) => toClaimableCoupon(template, mine)).filter(({ id }) => id)
  },

  async getMy(state: CouponStatus): Promise<Coupon[]> {
    const coupons = (await couponApi.fetchMyCoupons()).map(toCoupon)
    return coupons.filter(({ id, status }) => id && status === state)
  },

  async claim(templateId: string): Promise<{ couponId: string }> {
    const answer = Object(await postJson(path`/shop/coupons/${templateId}/claim`)) as RawCoupon
    return { couponId: String(answer.couponId ?? answer.id ?? '') }
  },
}
