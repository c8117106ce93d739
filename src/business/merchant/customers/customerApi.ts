import { listOfShop, type Paging } from '@/business/merchant/office/shopApi'
import { path } from '@/core/server/path'
import { getJson } from '@/core/server/requestClient'
import type { MerchantCustomer, MerchantCustomerProfile } from './customer'

export const listMerchantCustomers = (filter: Paging & { keyword?: string } = {}) =>
  listOfShop<MerchantCustomer>('customers', filter)

export const getMerchantCustomerProfile = (id: string) =>
  getJson<MerchantCustomerProfile>(path`/merchant-backend/customers/${id}`)
