import { getJson, getRecord, postForResult } from '@/core/server/requestClient'
import { fetchAccount } from './accountApi'
import { type CheckInStatus, normalizeProfile, type SummaryRecord, toProfileSummary } from './profile'

export interface CheckInResult {
  success: true
  points: number
  consecutiveDays: number
}

const fetchSummary = () => getRecord<SummaryRecord>('/users/me/summary')

export const profileApi = {
  getProfileCore: async () => normalizeProfile(await fetchAccount()),
  getSummary: async () => toProfileSummary(await fetchSummary()),
  orderCounts: async () => toProfileSummary(await fetchSummary()).orders,

  async getProfile() {
    const [account, checkIn, summary] = await Promise.all([
      fetchAccount(),
      getJson<Partial<CheckInStatus> | null>('/users/me/checkin/status').catch(() => null),
      fetchSummary().catch(() => null),
    ])
    return normalizeProfile(account, checkIn, summary)
  },

  async checkIn(): Promise<CheckInResult> {
    const answer = await postForResult<{ rewardPoints: number; consecutiveDays: number }>('/users/me/checkin')
    return { success: true, points: answer.rewardPoints, consecutiveDays: answer.consecutiveDays }
  },
}
