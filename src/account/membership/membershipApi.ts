import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { getJson, getJsonSilent, getRecord } from '@/core/server/requestClient'
import {
  type MemberAgreement,
  type ServerMemberPurchase,
  type ServerMemberStatus,
  type ServerPlan,
  toMemberPlans,
  toMemberPurchase,
  toMembershipStatus,
} from './membership'

export interface AiQuota {
  isMember: boolean
  dailyLimit: number
  usedToday: number
  remaining: number
}

export const fetchPlans = async () => listIn<ServerPlan>(await getJson('/member/plans'))
export const fetchMemberStatus = () => getRecord<ServerMemberStatus>('/member/status')

export const membershipApi = {
  getPlans: async () => toMemberPlans(await fetchPlans()),
  getStatus: async () => toMembershipStatus(await fetchMemberStatus()),

  async getPurchases(page = 1, pageSize = 20) {
    const answer = await getJson(path`/member/purchases?page=${page}&pageSize=${pageSize}`)
    const items = listIn<ServerMemberPurchase>(answer, 'items')
      .filter(({ id }) => id)
      .map(toMemberPurchase)
    return { items, total: Number(Object(answer).total ?? items.length) }
  },

  async getAiQuota(isQuiet = false): Promise<AiQuota> {
    const quota = await (isQuiet ? getJsonSilent : getJson)<Partial<AiQuota> | null>('/member/ai-quota')
    const { isMember = false, dailyLimit = 10, usedToday = 0, remaining = 0 } = quota ?? {}
    return { isMember, dailyLimit, usedToday, remaining }
  },

  /** Undefined while none has been published. */
  async getAgreement(): Promise<MemberAgreement | undefined> {
    const { title, content, version } =
      (await getJson<Partial<MemberAgreement> | null>('/system/legal/member')) ?? {}
    if (typeof content !== 'string' || !content.trim()) return undefined
    return { title: title || '会员服务协议', content, version: version ?? '' }
  },
}
