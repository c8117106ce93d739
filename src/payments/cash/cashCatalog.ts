import { path } from '@/core/server/path'
import { getJson } from '@/core/server/requestClient'

export type CashBusinessType = 'INSTITUTE_CONTENT' | 'BOT_PACKAGE'

/** One price at which a digital item is sold for cash. */
export interface DigitalCashTier {
  businessType: CashBusinessType
  targetId: string
  orderType: 'INSTITUTE_CONTENT' | 'BOT_SERVICE'
  priceRmb: number
  revision: string
  /** The uses in a package. */
  units?: number
}

/** Empty for what is not sold. A catalogue with one doubtful tier is refused as a whole. */
export async function loadDigitalCashCatalog(
  businessType: CashBusinessType,
  targetId: string,
): Promise<DigitalCashTier[]> {
  const catalog = await getJson<{ configured?: boolean; items?: DigitalCashTier[] } | null>(
    path`/shop/digital-cash/catalog?businessType=${businessType}&targetId=${targetId}`,
  )
  if (catalog?.configured !== true) return []

  const isPackage = businessType === 'BOT_PACKAGE'
  const isSound = (tier?: DigitalCashTier) =>
    tier?.businessType === businessType &&
    tier.targetId === targetId &&
    tier.orderType === (isPackage ? 'BOT_SERVICE' : 'INSTITUTE_CONTENT') &&
    Number.isFinite(tier.priceRmb) &&
    tier.priceRmb > 0 &&
    Boolean(tier.revision) &&
    (!isPackage || (Number.isSafeInteger(tier.units) && Number(tier.units) > 0))
  if (!Array.isArray(catalog.items) || !catalog.items.every(isSound))
    throw new Error('现金商品配置待核，未创建订单')
  return catalog.items
}
