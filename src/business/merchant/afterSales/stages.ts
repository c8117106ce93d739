import { isReturn, isUndecided, type MerchantAfterSale, summarizeAfterSaleLogistics } from './afterSale'

export const afterSaleStages = [
  {
    key: 'decision',
    label: '待响应',
    note: '判断诉求',
    waits: true,
    tip: '优先处理即将超时的申请，先沟通再决定',
  },
  { key: 'returning', label: '待退回', note: '跟进物流', tip: '已同意退货，等待客户寄回商品' },
  {
    key: 'inspection',
    label: '待验收',
    note: '质检回仓',
    waits: true,
    tip: '核对实物后决定回仓退款或记录不合格',
  },
  { key: 'closed', label: '已闭环', note: '留档复盘', tip: '已完成、已拒绝和已取消事项均可追溯' },
]

/** None for an approved case in which no goods come back for a refund, such as an exchange. */
export function findStage(sale: MerchantAfterSale): string | undefined {
  if (isUndecided(sale)) return 'decision'
  if (['REJECTED', 'CANCELLED', 'COMPLETED'].includes(sale.status)) return 'closed'
  if (sale.status === 'APPROVED' && isReturn(sale))
    return summarizeAfterSaleLogistics(sale.logistics).includes('退货运单') ? 'inspection' : 'returning'
}

export function buildAfterSaleCaseSteps(sale: MerchantAfterSale) {
  const steps = isReturn(sale)
    ? ['申请受理', '商品寄回', '实物验收', '退款完成']
    : ['申请受理', '商家处理', '资金结果']
  const reached: Partial<Record<string, number>> = {
    PROCESSING: steps.length - 1,
    APPROVED: findStage(sale) === 'returning' ? 1 : 2,
    COMPLETED: steps.length,
    REJECTED: 1,
    CANCELLED: 1,
  }
  return { steps, current: reached[sale.status] ?? 0 }
}
