import { getJson, getJsonSilent } from '@/core/server/requestClient'

/** How many questions somebody may still ask today. Members ask without a limit. */
export interface AiQuota {
  isMember: boolean
  dailyLimit: number
  usedToday: number
  remaining: number
}

export async function getAiQuota(quiet = false): Promise<AiQuota> {
  const answer = await (quiet ? getJsonSilent : getJson)<Partial<AiQuota> | null>('/member/ai-quota')
  return {
    isMember: Boolean(answer?.isMember),
    dailyLimit: answer?.dailyLimit ?? 10,
    usedToday: answer?.usedToday ?? 0,
    remaining: answer?.remaining ?? 0,
  }
}
