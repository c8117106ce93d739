import { merchantId } from '@server/base/accounts'
import { daysAgo, keep } from '@server/base/records'
import type { MerchantViolation } from '@/business/merchant/violations/violation'

/** The newest first. */
export const violations = keep((): (MerchantViolation & { shopId: string })[] => [
  {
    id: 'WG2603',
    shopId: merchantId,
    type: 'MINOR',
    title: '商品描述缺少依据',
    description: '「歙砚 · 眉纹抄手砚」标注“龙尾老坑”，详情页未附坑口证明。请补充材料或修改描述。',
    status: 'PENDING',
    createdAt: daysAgo(2.3),
  },
  {
    id: 'WG2602',
    shopId: merchantId,
    type: 'MODERATE',
    title: '发货后长时间无揽收记录',
    description: '三笔订单填写运单后 72 小时仍无揽收信息，疑似虚假发货。',
    status: 'DISMISSED',
    appeal: '包裹当日已交顺丰屯溪网点，因山区封路延迟扫描，网点已出具交接单。',
    appealAt: daysAgo(57.5),
    createdAt: daysAgo(58.2),
  },
  {
    id: 'WG2601',
    shopId: merchantId,
    type: 'MINOR',
    title: '超过 48 小时未发货',
    description: '一笔代刻姓名章的订单付款后第 4 天才发出，且未事先告知买家工期。',
    status: 'CONFIRMED',
    penalty: 20,
    createdAt: daysAgo(131.4),
  },
])
