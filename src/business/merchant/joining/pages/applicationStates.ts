import type { MerchantApplication } from '@/business/merchant/joining/application'
import { findCategory } from '@/business/merchant/products/categories'
import { formatApplicationTime } from '@/core/format'
import { navigate, relaunchPage } from '@/core/navigation/navigation'

const openForm = () => navigate('/merchant/apply')

/** How each state is shown, and the one step that leads on from it. */
export const applicationStates = {
  none: {
    gate: {
      icon: 'store',
      title: '尚未提交入驻申请',
      text: '成为平台商家，开启你的国学生意',
      action: '立即入驻',
    },
    goOn: openForm,
  },
  unsent: {
    gate: {
      icon: 'file-text',
      title: '申请尚未提交',
      text: '资料已保存，提交之后平台才会开始审核。',
      action: '继续提交申请',
    },
    goOn: openForm,
  },
  pending: {
    gate: {
      icon: 'clock',
      title: '审核中',
      text: '你的入驻申请已提交，平台将在 1-3 个工作日内完成审核，请耐心等待。',
      action: '返回首页',
      waiting: true,
    },
    goOn: () => relaunchPage('/pages/index/index'),
  },
  approved: {
    gate: {
      icon: 'check-circle-2',
      tone: 'success',
      title: '审核通过',
      text: '你的入驻申请已通过审核，签署合作协议后即可开通店铺。',
      action: '签署协议，完成开通',
    },
    goOn: () => navigate('/merchant/sign-agreement'),
  },
  active: {
    gate: {
      icon: 'check-circle-2',
      tone: 'success',
      title: '店铺已开通',
      text: '入驻流程已经完成，现在可以进入工作台上架商品、处理订单。',
      action: '进入商家工作台',
    },
    goOn: () => relaunchPage('/pkg-merchant/dashboard/index'),
  },
  rejected: {
    gate: {
      icon: 'x-circle',
      tone: 'danger',
      title: '申请被驳回',
      text: '申请资料未通过审核，请根据原因修改后重新提交。',
      action: '修改资料并重新提交',
    },
    goOn: openForm,
  },
  blocked: {
    gate: {
      icon: 'alert-circle',
      tone: 'warning',
      title: '店铺暂不可经营',
      text: '店铺已暂停或关闭，不能通过重复申请自行恢复，请联系平台核实。',
      action: '联系平台客服',
    },
    goOn: () => navigate('/customer-service'),
  },
}
type DisplayState = keyof typeof applicationStates

const statesByStatus: Record<string, DisplayState> = {
  DRAFT: 'unsent',
  PENDING_REVIEW: 'pending',
  DEPOSIT_PENDING: 'approved',
  AGREEMENT_PENDING: 'approved',
  ACTIVE: 'active',
  REVIEW_FAILED: 'rejected',
}

export const applicationDisplayState = (application: MerchantApplication | null): DisplayState =>
  application ? (statesByStatus[application.status || 'PENDING_REVIEW'] ?? 'blocked') : 'none'

/** Label and value of each line. */
export function listFacts(application: MerchantApplication): Record<string, string> | undefined {
  const { createdAt, reviewedAt, openedAt, shopName, categoryIds, rejectReason, remark } = application
  const name = { 主体名称: shopName || '—' }
  const reviewed = formatApplicationTime(reviewedAt || createdAt)
  const reason = rejectReason || remark
  const categories = categoryIds?.map((id) => findCategory(id)?.name ?? (id || '未分类')).join('、') || '—'
  const facts: Partial<Record<DisplayState, Record<string, string>>> = {
    pending: { 提交时间: formatApplicationTime(createdAt), ...name, 主营类目: categories },
    approved: { 审核通过时间: reviewed, ...name, 下一步: '签署《商家合作协议》并开通店铺。' },
    active: {
      开通时间: formatApplicationTime(openedAt || reviewedAt || createdAt),
      ...name,
      下一步: '进入商家工作台管理商品与订单。',
    },
    rejected: { 驳回原因: reason || '请根据审核意见完善资料。', 状态更新时间: reviewed },
    blocked: { 当前状态: reason || '店铺当前已暂停或关闭，请联系平台客服核实。', 状态更新时间: reviewed },
  }
  return facts[applicationDisplayState(application)]
}
