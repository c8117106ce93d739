import { navigate } from '@/core/navigation/navigation'
import { path } from '@/core/server/path'

export const openMerchantOrder = (id: string) => navigate(path`/merchant/order-detail?id=${id}`)
