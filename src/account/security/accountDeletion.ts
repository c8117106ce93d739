import { toAmount } from '@/core/format'
import { path } from '@/core/server/path'

/** From the request to the deletion. */
export const coolingOffTime = 7 * 86_400_000

export const accountDeletionReasons = [
  { id: 'not_useful', label: '不再使用该服务' },
  { id: 'privacy', label: '隐私安全考虑' },
  { id: 'found_better', label: '找到了更好的替代品' },
  { id: 'too_many_notifications', label: '通知太多' },
  { id: 'poor_experience', label: '使用体验不好' },
  { id: 'other', label: '其他原因' },
]

export const accountDeletionDataItems = [
  { icon: 'message-circle', label: '帖子、评论、消息等内容' },
  { icon: 'users', label: '圈子、关注、粉丝关系' },
  { icon: 'shopping-bag', label: '订单记录和购买历史' },
  { icon: 'gift', label: '积分、优惠券和会员权益' },
  { icon: 'credit-card', label: '钱包余额（需先提现）' },
]

export const accountDeletionLosses = [
  '个人资料、头像及所有内容',
  '圈子成员资格及圈主权限',
  '课程购买记录及学习进度',
  '钱包余额及积分将作废',
  '问答记录及悬赏奖励',
]

export interface DeleteAccountInfo {
  phone: string
  /** Of a request that already waits. */
  expireAt?: string
  reasons: typeof accountDeletionReasons
  dataItems: typeof accountDeletionDataItems
  assets: Record<'balance' | 'points' | 'coupons' | 'memberDays', number>
}

export function toDeleteAccountInfo(answer: Partial<DeleteAccountInfo> | null): DeleteAccountInfo {
  const { phone, expireAt, reasons, dataItems, assets } = answer ?? {}
  return {
    phone: phone ?? '',
    expireAt,
    reasons: Array.isArray(reasons) ? reasons : accountDeletionReasons,
    dataItems: Array.isArray(dataItems) ? dataItems : accountDeletionDataItems,
    assets: {
      balance: toAmount(assets?.balance),
      points: toAmount(assets?.points),
      coupons: toAmount(assets?.coupons),
      memberDays: toAmount(assets?.memberDays),
    },
  }
}

export const pendingDeletionLink = (expireAt = new Date(Date.now() + coolingOffTime).toISOString()) =>
  path`/mine/delete-account-result?status=pending&expire=${expireAt}`
