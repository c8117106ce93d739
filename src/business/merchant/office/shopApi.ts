import { toQuery } from '@/core/server/path'
import { getJsonPage, getRecord } from '@/core/server/requestClient'
import { type MerchantDashboardSummary, toMerchantProfile } from './shop'

export interface Paging {
  page?: number
  pageSize?: number
}

/** One page of a list of the shop, such as "orders". */
export const listOfShop = <Item>(name: string, { page = 1, pageSize = 20, ...filter }: Paging) =>
  getJsonPage<Item>(`/merchant-backend/${name}?${toQuery({ ...filter, page, pageSize })}`)

export const getMerchantProfile = async () => toMerchantProfile(await getRecord('/merchant-backend/profile'))

export const getMerchantDashboard = () => getRecord<MerchantDashboardSummary>('/merchant-backend/dashboard')
