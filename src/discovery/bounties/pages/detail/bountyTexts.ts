import { formatBountyDeadline } from '@/core/format'
import { type BountyQuestion, describeStatus, isUnanswered } from '@/discovery/bounties/bounty'

/** Such as "剩余3小时内作答". A claim that has run out stands until the server ends it. */
function describeClaim(deadline = ''): string {
  const left = formatBountyDeadline(deadline)
  return ['答主已接单', left.startsWith('剩余') ? `${left}内作答` : left].filter(Boolean).join(' · ')
}

export const describeProgress = ({ status, lockExpireAt }: BountyQuestion): string =>
  ({
    OPEN: '等待达人抢答 · 未被回答前可撤销退回',
    CLAIMED: describeClaim(lockExpireAt),
    ANSWERED: '已有回答 · 采纳后悬赏归答主',
    SETTLED: '已采纳答主的回答 · 赏金已解付',
    REFUNDED: '悬赏已撤销 · 金币已退回钱包',
  })[status] ?? '悬赏已结束'

/** What the bar at the bottom says to this viewer, and what a tap on it does. */
export function findNextStep(
  question: BountyQuestion,
  viewerId: string,
): { label: string; action?: 'withdraw' | 'adopt' | 'answer' } {
  const { status, askerId, answererId, bountyCoin } = question
  const [isAsker, isAnswerer] = [askerId, answererId].map((id) => Boolean(viewerId) && id === viewerId)
  if (isAsker && isUnanswered(question)) return { label: '撤销悬赏并退款', action: 'withdraw' }
  if (isAsker && status === 'ANSWERED') return { label: `采纳并支付 ${bountyCoin} 金币`, action: 'adopt' }
  if (status === 'OPEN') return { label: '我要抢答', action: 'answer' }
  if (status === 'CLAIMED')
    return isAnswerer ? { label: '提交我的回答', action: 'answer' } : { label: '已被其他答主抢答' }
  return {
    label: isAnswerer && status === 'ANSWERED' ? '回答已提交，等待采纳' : describeStatus(status).label,
  }
}

export function toShareTitle(question?: BountyQuestion | null): string {
  if (!question) return '悬赏求答：一道有意思的国学题，你会吗？'
  return question.bountyCoin > 0
    ? `${question.bountyCoin}币悬赏这道国学题，你会吗？`
    : `悬赏求答：${question.title}`
}
