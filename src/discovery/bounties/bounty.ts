import { recordReader } from '@/core/server/recordReader'

/** A question whose coins the server holds until an answer is adopted, or the question ends without one. */
export interface BountyQuestion {
  id: string
  title: string
  description: string
  bountyCoin: number
  category: string
  images?: string[]
  status: string
  askerId: string
  /** Who holds the claim or has answered. */
  answererId?: string
  /** Until when the claim holds. */
  lockExpireAt?: string
  answer?: string
  answerImages?: string[]
  answeredAt?: string
  createdAt: string
}

export const toBounty = recordReader<BountyQuestion>({
  id: '',
  title: '',
  description: '',
  bountyCoin: 0,
  category: '',
  status: '',
  askerId: '',
  createdAt: '',
})

export const bountyCategories: Readonly<Record<string, string>> = {
  BAZI: '八字命理',
  ZIWEI: '紫微斗数',
  FENGSHUI: '风水堪舆',
  CAREER: '事业前程',
  LOVE: '情感姻缘',
  GENERAL: '综合咨询',
}

const bountyStatusLabels: Partial<Record<string, string>> = {
  OPEN: '悬赏中',
  CLAIMED: '答主已接',
  ANSWERED: '待采纳',
  SETTLED: '已采纳',
  REFUNDED: '已退款',
  CLOSED: '已关闭',
  EXPIRED: '已过期',
}

const tones: Partial<Record<string, string>> = {
  OPEN: 'info',
  CLAIMED: 'info',
  ANSWERED: 'warning',
  SETTLED: 'success',
}

export const describeStatus = (status: string) => ({
  label: bountyStatusLabels[status] ?? status,
  tone: tones[status],
})

export const bountyFilterTabs = ['', 'OPEN', 'ANSWERED', 'SETTLED'].map((key) => ({
  key,
  label: bountyStatusLabels[key] ?? '全部',
}))

export const isUnanswered = ({ status }: BountyQuestion) => status === 'OPEN' || status === 'CLAIMED'

/** Empty when the viewer may answer; a visitor's id is empty. */
export function whyNotAnswer({ status, askerId, answererId }: BountyQuestion, viewerId: string): string {
  if (viewerId && askerId === viewerId) return '不能回答自己发布的悬赏'
  if (status === 'OPEN') return ''
  if (status === 'CLAIMED') return viewerId && answererId === viewerId ? '' : '该悬赏已被其他答主抢答'
  return status === 'ANSWERED' ? '该悬赏已有回答，等待提问者采纳' : '该悬赏已结束，无法回答'
}

/** What every page says when its bounties do not come. */
export const loadFailure = { errorTitle: '悬赏加载失败', errorText: '网络异常，请稍后重试' }
