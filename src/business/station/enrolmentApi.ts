import { parsePartnerNumber } from '@/business/partners/partnerNumber'
import type { StationRecord } from '@/business/partners/station'
import { path } from '@/core/server/path'
import { getRecord, postJson } from '@/core/server/requestClient'

export interface StationPlan {
  /** Yuan for one term. */
  price: number
  serviceMonths: number
}

export const enrolmentApi = {
  async getStationPricing(): Promise<StationPlan> {
    const { price, serviceMonths } = await getRecord('/station/station-plan')
    return { price: parsePartnerNumber(price), serviceMonths: parsePartnerNumber(serviceMonths) }
  },

  /** Resolves the name of the operator whose invitation it is. */
  async checkInvitation(invitation: string): Promise<string> {
    const answer = await getRecord<{ operatorName?: string }>(path`/station/operator-invite/${invitation}`)
    return answer.operatorName ?? ''
  },

  /** The station waits for its payment. */
  async apply(application: { name: string; code: string; operatorId?: string }): Promise<StationRecord> {
    const station = await postJson<StationRecord | null>('/station/apply', application)
    if (!station?.id) throw new Error('分站创建失败')
    return station
  },
}
