import { afterSaleTypeLabels, normalizeAfterSaleType } from '@/business/merchant/afterSales/afterSale'
import type { CaseWording } from '@/business/merchant/afterSales/useCaseActions'
import type { Standing } from '@/business/merchant/office/shop'

export const caseStatuses: Partial<Record<string, Standing>> = {
  PENDING: { label: '待商家响应', tone: 'warning' },
  PROCESSING: { label: '资金处理中', tone: 'info' },
  APPROVED: { label: '已同意', tone: 'info' },
  REJECTED: { label: '已拒绝' },
  CANCELLED: { label: '已取消' },
  COMPLETED: { label: '已完成' },
}

export const deskWording: CaseWording = {
  nameKind: (sale) => afterSaleTypeLabels[normalizeAfterSaleType(sale)] ?? '售后',
  refusalPlaceholder: '填写可向客户说明的拒绝原因',
  returnMessage: '请输入完整退货地址，客户将按此寄回商品。此时不会提前退款或回补库存。',
  refundMessage: (money) => `确认将 ${money} 按原支付渠道退回？提交后不可撤销。`,
  refundApproved: '申请已处理',
  otherApproved: '申请已处理',
  pass: {
    message: '确认商品已经实际退回且验收合格？确认后将回补库存并提交原路退款，此操作不可撤销。',
    confirmText: '入库并退款',
    done: '已入库，退款已提交',
  },
  fail: {
    title: '记录验收不合格',
    message: '请填写破损、缺件或与申请不符等原因。',
    placeholder: '例如：外观破损、配件缺失',
    lacking: '请填写不合格原因',
  },
  processing: '资金渠道处理中，请勿重复操作',
}
