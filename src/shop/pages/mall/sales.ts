import { shopApi } from '@/shop/shopApi'

export type Sales = Awaited<ReturnType<typeof fetchSales>>

/** The flash sale, with the moment at which it ends, and what is bought together. */
export async function fetchSales() {
  const [sale, groups] = await Promise.all([shopApi.getFlashSale(), shopApi.getActiveGroupBuys()])
  return { ...sale, groups, end: Date.now() + sale.durationSec * 1000 }
}
