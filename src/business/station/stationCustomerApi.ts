import { parsePartnerNumber } from '@/business/partners/partnerNumber'
import type { Page } from '@/core/page/usePagedList'
import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { getJson } from '@/core/server/requestClient'
import type { CustomerTimelineEvent, StationCustomer } from './customer'

const toCustomer = (sent: Partial<StationCustomer>): StationCustomer => ({
  userId: String(sent.userId ?? ''),
  nickname: sent.nickname || '匿名用户',
  avatar: sent.avatar || '',
  boundAt: sent.boundAt || '',
  lastActiveAt: sent.lastActiveAt || '',
  orderCount: parsePartnerNumber(sent.orderCount),
  totalSpent: parsePartnerNumber(sent.totalSpent),
  interests: Array.isArray(sent.interests) ? sent.interests : [],
})

export const stationCustomerApi = {
  async list(page = 1, pageSize = 20): Promise<Page<StationCustomer>> {
    const answer = Object(await getJson(path`/station/my/customers?page=${page}&pageSize=${pageSize}`))
    return {
      items: listIn<StationCustomer>(answer, 'customers').map(toCustomer),
      total: parsePartnerNumber(answer.total),
    }
  },

  async timeline(userId: string): Promise<CustomerTimelineEvent[]> {
    const answer = await getJson(path`/station/my/customers/${userId}/timeline`)
    return listIn<CustomerTimelineEvent>(answer, 'events').map(({ action, summary, occurredAt }) => ({
      action: action || '',
      summary: summary || '',
      occurredAt: occurredAt || '',
    }))
  },
}
