import { listOfShop, type Paging } from '@/business/merchant/office/shopApi'
import { path } from '@/core/server/path'
import { getRecord } from '@/core/server/requestClient'
import type { MerchantCustomer, MerchantCustomerProfile } from './customer'

export const listMerchantCustomers = (filter: Paging & { keyword?: string } = {}) =>
  listOfShop<MerchantCustomer>('customers', filter)

export const getMerchantCustomerProfile = (id: string) =>
  getRecord<MerchantCustomerProfile>(path`/merchant-backend/customers/${id}`)
