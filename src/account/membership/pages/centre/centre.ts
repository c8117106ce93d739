import { loadMemberCoinState, toStatusOfCoinLedger } from '@/account/membership/memberCoin'
import {
  getMemberLevelName,
  type MemberPlan,
  type MembershipStatus,
  noMembership,
} from '@/account/membership/membership'
import { membershipApi } from '@/account/membership/membershipApi'
import { hasPurchaseIdentity } from '@/core/purchaseIdentity/identities'
import { isIosPlatform } from '@/platform/system'

/** A status that cannot be read is a failure: a member must not be offered to join. */
export async function loadMembershipCentre() {
  const isKnown = hasPurchaseIdentity()
  const [plans, status, coins] = await Promise.all([
    membershipApi.getPlans(),
    isKnown ? membershipApi.getStatus() : noMembership,
    isKnown && isIosPlatform() ? loadMemberCoinState() : undefined,
  ])
  if (!plans.length) throw new Error('会员套餐暂未配置，请稍后再来')
  // An account's test membership is not in its coin ledger, which is always the real one.
  return { plans, coins, status: coins?.status?.isActive ? toStatusOfCoinLedger(coins.status) : status }
}

export function describeStanding(
  { level, isLifetime, isExpired, expireAt, daysLeft }: MembershipStatus,
  plans: MemberPlan[],
) {
  if (level === 'none') return { title: '书院会员', note: '古籍原文免费阅读，文字AI伴读独立开通' }
  const badge = getMemberLevelName(level)
  const title = plans.find((plan) => plan.level === level)?.name ?? `书院会员·${badge.replace('会员', '')}`
  if (isLifetime) return { title, badge, note: '终身会员 · 永久有效' }
  return { title, badge, note: isExpired ? '会员已过期' : `有效期至 ${expireAt}，还剩 ${daysLeft} 天` }
}

/** What a member has, or what the chosen plan would give. Nothing is said of a plan that is no longer sold. */
export function listMonthlyPoints(
  { level, isExpired }: MembershipStatus,
  plans: MemberPlan[],
  chosen: MemberPlan,
) {
  const shown = level === 'none' || isExpired ? chosen : plans.find((plan) => plan.level === level)
  return shown ? [{ value: shown.monthlyPoints, label: '每月赠积分' }] : []
}

export const compare = ({ monthlyPoints }: MemberPlan) => [
  { name: '古籍原文阅读', icon: 'book-open', free: '免费', paid: '免费' },
  {
    name: '文字AI伴读',
    icon: 'bot',
    free: '以当前免费额度为准',
    paid: '会员有效期内不限量',
    highlighted: true,
  },
  ...(monthlyPoints > 0
    ? [{ name: '每月赠积分', icon: 'gift', free: '无会员赠送', paid: String(monthlyPoints) }]
    : []),
  { name: '排盘语音及工作台', icon: 'mic', free: '独立服务', paid: '不包含' },
]

export const benefitIcons = ['crown', 'book-open', 'gift', 'zap', 'shield', 'shopping-bag', 'bot', 'star']

export const questions: [string, string][] = [
  ['会员会自动续费吗？', '固定期限手动购买，到期后由你决定是否继续，不自动扣款。'],
  [
    '古籍阅读和AI伴读有什么区别？',
    '古籍原文阅读免费；书院会员提供文字AI伴读，不包含语音伴读，也不赠入排盘工具会员或工作台。',
  ],
  ['购买后遇到问题怎么办？', '请从原订单联系客服核实，我们会按原购买渠道及适用政策处理。'],
  [
    '会员到期后权益还在吗？',
    '会员及其附赠权益随主权益到期；独立购买的内容仍按原订单期限使用。附赠权益不能单独退款。',
  ],
]
