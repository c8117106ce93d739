import { readerId } from '@server/base/accounts'
import { tingsong } from '@server/base/authors'
import { daysAgo } from '@server/base/records'
import { pastOrderId } from '@server/orders/pastOrders'
import type { AfterSale } from './afterSale'
import { findReturnAddress } from './returnAddresses'

type Past = Pick<AfterSale, 'type' | 'status' | 'reason'> &
  Partial<AfterSale> & { productId: string; asked: number; answered: number }

/** The reader's, the oldest first, with how many days ago each was asked and last answered. */
const past: Past[] = [
  {
    productId: '5002',
    type: 'exchange',
    status: 'COMPLETED',
    reason:
      '换货商品：宣城紫毫小楷笔；换货方式：换同款；原因：质量问题；取件地址：林砚 13800000001 浙江省杭州市西湖区孤山路 31 号 听雨楼；补充：温水开笔后锋尖分叉，聚不拢',
    asked: 21.6,
    answered: 17.2,
  },
  {
    productId: '5015',
    type: 'refund_with_return',
    status: 'COMPLETED',
    reason: '商品损坏；口沿有一道冲线，注水后慢慢渗出',
    images: ['/api/v1/pictures/goods/teaBowl.svg'],
    note: {
      returnAddress: findReturnAddress(tingsong.id),
      company: '顺丰速运',
      logisticsNo: 'SF1427009316',
      inspection: 'ACCEPTED',
    },
    asked: 18.3,
    answered: 15.1,
  },
  {
    productId: '5020',
    type: 'refund_only',
    status: 'COMPLETED',
    reason: '拼团未成功，自动退款',
    asked: 14,
    answered: 14,
  },
  {
    productId: '5004',
    type: 'refund_only',
    status: 'REJECTED',
    reason: '商品与描述不符；洇墨比想的厉害，写不了小楷',
    images: ['/api/v1/pictures/goods/paper.svg', '/api/v1/pictures/goods/inkStick.svg'],
    note: { remark: '净皮是生宣，洇墨是它的本性，并非质量问题。未裁的整张可以退，请改选退货退款。' },
    asked: 8.4,
    answered: 7.9,
  },
  {
    productId: '5017',
    type: 'refund_with_return',
    status: 'APPROVED',
    reason: '商品损坏；香筒压瘪了，里面的线香断了大半',
    images: ['/api/v1/pictures/goods/incense.svg'],
    note: { returnAddress: findReturnAddress(null) },
    asked: 1.8,
    answered: 1.5,
  },
]

export const numberAfterSale = (index: number) => `SH${80_260_001 + index}`

export const seedAfterSales = (): AfterSale[] =>
  past.map(({ productId, asked, answered, ...given }, index) => ({
    id: numberAfterSale(index),
    orderId: pastOrderId(productId),
    userId: readerId,
    images: [],
    createdAt: daysAgo(asked),
    updatedAt: daysAgo(answered),
    ...given,
    note: { ...given.note },
  }))
