import { toast } from '@/platform/dialogs'
import { circleApi } from './circleApi'

/** After "joined" the membership is still to be read; after "needsRules" the same is tried again once they are agreed. */
export type JoinOutcome = 'joined' | 'pending' | 'needsRules' | 'failed'

/** Asks to be let into a free circle, and tells the person when that fails or waits for the owner. Never rejects. */
export async function joinForFree(circleId: string, inviteCode = ''): Promise<JoinOutcome> {
  const code = inviteCode.trim()
  try {
    const answer =
      (await (code ? circleApi.joinByCode(circleId, code) : circleApi.joinCircle(circleId))) ?? {}
    if (answer.circleId && String(answer.circleId) !== circleId)
      throw new Error('邀请码不属于当前圈子，请核对后重试')
    if (answer.success === false) throw new Error(answer.message)
    if (answer.status?.toLowerCase() !== 'pending') return 'joined'
    void toast(answer.message || '申请已提交，等待圈主审核')
    return 'pending'
  } catch (error) {
    const { message } = error as Error
    if (message.includes('RULE_ACK_REQUIRED')) return 'needsRules'
    void toast(message || '加入失败，请重试')
    return 'failed'
  }
}
