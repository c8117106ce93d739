import { addressApi } from '@/orders/addresses/addressApi'

/** What follows a purchase: where it is sent, and what becomes of it when something is wrong with it. */
export const afterSaleApi = { ...addressApi }
