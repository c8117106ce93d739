import { afterSaleTypeLabels, normalizeAfterSaleType } from '@/business/merchant/afterSales/afterSale'
import type { CaseWording } from '@/business/merchant/afterSales/useCaseActions'
import type { Standing } from '@/business/merchant/office/shop'

export const caseStatuses: Record<string, Standing> = {
  PENDING: { label: '待处理', tone: 'warning' },
  PROCESSING: { label: '处理中', tone: 'info' },
  APPROVED: { label: '已同意', tone: 'success' },
  COMPLETED: { label: '已完成', tone: 'success' },
  REJECTED: { label: '已拒绝' },
  CANCELLED: { label: '已取消' },
}

const kindLabels: Partial<Record<string, string>> = {
  ...afterSaleTypeLabels,
  not_received: '未收到商品申诉',
  not_as_described: '描述不符申诉',
  quality_issue: '质量问题申诉',
}

export const centreWording: CaseWording = {
  nameKind: (sale) => kindLabels[normalizeAfterSaleType(sale)] ?? '售后',
  refusalPlaceholder: '请填写拒绝原因（将展示给买家）',
  returnMessage: '请输入完整退货地址（收件人、电话和详细地址），买家将按此寄回商品。',
  refundMessage: (money) => `确认将 ${money} 按原支付渠道全额退回买家？提交后不可撤销。`,
  refundApproved: '退款已提交',
  otherApproved: '已同意申请',
  pass: {
    message: '确认商品已经实际退回且验收合格？确认后将回补库存并按原支付渠道全额退款，此操作不可撤销。',
    confirmText: '验收入库并退款',
    done: '已验收入库，退款已提交',
  },
  fail: {
    title: '标记验收不合格',
    message: '请填写验收不合格原因，该原因会展示给买家。',
    placeholder: '如：商品破损、配件不全',
    lacking: '请填写验收不合格原因',
  },
  processing: '资金处理中，请勿重复操作',
}
