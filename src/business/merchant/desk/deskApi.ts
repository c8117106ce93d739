import { listMerchantAfterSales } from '@/business/merchant/afterSales/afterSaleApi'
import { getMerchantNotices } from '@/business/merchant/notices/noticeApi'
import { listMerchantOrders } from '@/business/merchant/orders/orderApi'
import { getRecord } from '@/core/server/requestClient'
import { settleAll } from '@/core/server/settleAll'
import type { MerchantCredit } from './credit'
import { toMetrics } from './orderTrend'

export const getMerchantMetrics = async () => toMetrics(await getRecord('/merchant/my/metrics?days=7'))

export const getMerchantCredit = () => getRecord<MerchantCredit>('/merchant/my/credit')

/** What waits in the shop; what cannot be read counts as nothing. */
export async function countWaiting() {
  const { answers } = await settleAll({
    orders: listMerchantOrders({ status: 'PAID', pageSize: 1 }),
    cases: listMerchantAfterSales({ status: 'PENDING', pageSize: 1 }),
    notices: getMerchantNotices(),
  })
  return {
    shipments: answers.orders?.total ?? 0,
    afterSales: answers.cases?.total ?? 0,
    hasUnread: answers.notices?.some(({ read }) => !read) ?? false,
  }
}
