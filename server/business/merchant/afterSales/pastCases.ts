import { merchantId } from '@server/base/accounts'
import { daysAgo } from '@server/base/records'
import { findPastSale } from '@server/business/merchant/orders/pastTrade'
import type { AfterSale } from '@server/orders/afterSales/afterSale'
import { sowAfterSales } from '@server/orders/afterSales/afterSales'
import { findReturnAddress } from '@server/orders/afterSales/returnAddresses'

type Past = Pick<AfterSale, 'type' | 'status' | 'reason' | 'orderId' | 'userId'> &
  Partial<AfterSale> & { days: number }

/** 松烟阁's, the oldest first. */
const past: Past[] = [
  {
    ...findPastSale('orderedTwice'),
    type: 'refund_only',
    status: 'COMPLETED',
    reason: '重复下单了一份。',
    days: 11.3,
  },
  {
    ...findPastSale('crackedSeal'),
    type: 'refund_with_return',
    status: 'APPROVED',
    reason: '商品损坏；石头侧面带一道裂，不敢下刀。',
    note: {
      returnAddress: findReturnAddress(merchantId),
      company: '中通快递',
      logisticsNo: '78964210357712',
    },
    days: 5.9,
  },
  {
    ...findPastSale('wrongPaper'),
    type: 'refund_with_return',
    status: 'PENDING',
    reason: '想买熟宣写小楷，错拍成了生宣，外包装还没有拆。',
    days: 0.9,
  },
  {
    ...findPastSale('splitBrush'),
    type: 'exchange',
    status: 'PENDING',
    reason: '开锋第三天就散毫了，想换一支。',
    days: 0.3,
  },
]

sowAfterSales(() =>
  past.map(({ days, note, ...given }, index) => ({
    id: `SH${80_250_001 + index}`,
    images: [],
    note: { ...note },
    createdAt: daysAgo(days),
    updatedAt: daysAgo(days),
    ...given,
  })),
)
