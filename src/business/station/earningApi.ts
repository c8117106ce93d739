import { parsePartnerNumber } from '@/business/partners/partnerNumber'
import type { Page } from '@/core/page/usePagedList'
import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { getRecord } from '@/core/server/requestClient'
import type { StationEarning } from './earning'

export async function getMyStationEarnings(page = 1, pageSize = 20): Promise<Page<StationEarning>> {
  const answer = await getRecord(path`/station/my/earnings?page=${page}&pageSize=${pageSize}`)
  const items = listIn<StationEarning>(answer, 'earnings').map((sent) => ({
    id: String(sent.id),
    type: sent.type || 'COURSE',
    orderId: sent.orderId || '',
    amount: parsePartnerNumber(sent.amount),
    rate: parsePartnerNumber(sent.rate),
    earned: parsePartnerNumber(sent.earned),
    createdAt: sent.createdAt || '',
  }))
  return { items, total: parsePartnerNumber(answer.total) }
}
