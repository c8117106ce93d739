import type { MerchantProfile } from '@/business/merchant/office/shop'
import { listMerchantProducts } from '@/business/merchant/products/productApi'
import { putForResult } from '@/core/server/requestClient'

export type ShopFace = Pick<MerchantProfile, 'shopName' | 'shopLogo' | 'shopIntro'>

export const updateMerchantProfile = ({ shopName, shopLogo, shopIntro }: ShopFace) =>
  putForResult<MerchantProfile>('/merchant-backend/profile', {
    shopName: shopName.trim(),
    shopIntro: shopIntro.trim(),
    shopLogo,
  })

/** The first twenty. */
export const listProductsOnSale = async () => (await listMerchantProducts({ status: 'ON_SALE' })).items
