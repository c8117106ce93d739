import { Refusal } from '@server/base/answers'
import { waitForReview, withdrawFromReview } from '@server/base/later'
import { keep, newestFirst } from '@server/base/records'
import { tellShop } from '@server/business/merchant/office/notices'
import type { Shop } from '@server/business/merchant/office/shops'
import {
  type CatalogueProduct,
  type CatalogueSku,
  listAllProducts,
  products,
  retiredSkus,
  withheldProducts,
} from '@server/catalogue/products'

type Status = 'ON_SALE' | 'OFF_SHELF' | 'PENDING' | 'DELETED'

/** What only the back office knows of a product. */
export interface Listing {
  status: Status
  /** Once it is, its shop puts it on sale without another review. */
  isApproved: boolean
  categoryId: string
  /** As the editor has sent it. */
  detail: string
  /** The HTML of the mall's first goods. The editor cannot show it, so no save replaces it. */
  story: string
  /** Under which it was created. */
  requestId?: string
}

/** The mall's shelves, and the merchants' categories that fill them. */
export const shelfCategories: Record<string, string> = {
  古籍善本: 'guji',
  文房四宝: 'wenfang',
  茶器茶事: 'chadao',
  罗盘法器: 'fengshui',
  雅集文创: 'wenchuang',
  香道清供: 'wenchuang',
}

export const listings = keep(
  () =>
    new Map<string, Listing>(
      products.records.map(({ id, categoryLevel1, detail: story }) => [
        id,
        {
          status: 'ON_SALE',
          isApproved: true,
          categoryId: shelfCategories[categoryLevel1],
          detail: '',
          story,
        },
      ]),
    ),
)

export const listingOf = ({ id }: CatalogueProduct): Listing => listings.records.get(id)!

/** The newest first. */
export const listShopProducts = (shopId: string) =>
  listAllProducts()
    .filter((product) => product.merchantId === shopId && listingOf(product).status !== 'DELETED')
    .sort(newestFirst)

export function needOwnProduct(shop: Shop, id: string): CatalogueProduct {
  const product = listShopProducts(shop.id).find((one) => one.id === id)
  if (!product) throw new Refusal('商品不存在', 404, 404)
  return product
}

export function setStatus(product: CatalogueProduct, status: Status): void {
  const listing = listingOf(product)
  if (listing.status === status) return
  withdrawFromReview(`product-${product.id}`)
  listing.status = status
  for (const kept of [products, withheldProducts])
    kept.records = kept.records.filter((one) => one !== product)
  const place = status === 'ON_SALE' ? products : withheldProducts
  place.records.unshift(product)
}

/** On sale, or into review when the platform has not seen it yet. */
export function offerProduct(shop: Shop, product: CatalogueProduct): void {
  const listing = listingOf(product)
  setStatus(product, listing.isApproved ? 'ON_SALE' : 'PENDING')
  if (listing.isApproved) return
  waitForReview({
    id: `product-${product.id}`,
    targetType: 'SHOP_PRODUCTS',
    title: `商品「${product.title}」`,
    userId: shop.id,
    approve() {
      listing.isApproved = true
      setStatus(product, 'ON_SALE')
    },
    refuse(reason) {
      setStatus(product, 'OFF_SHELF')
      tellShop(shop.id, {
        type: 'warning',
        category: '商品',
        title: `「${product.title}」未通过审核`,
        content: reason,
      })
    },
  })
}

/** The product's stock and price are those of the SKUs that it offers. */
export function setSkus(product: CatalogueProduct, skus: CatalogueSku[]): void {
  const leaving = product.skus
    .filter((sku) => !skus.includes(sku))
    .map((sku) => ({ productId: product.id, sku }))
  retiredSkus.records = [...retiredSkus.records.filter(({ sku }) => !skus.includes(sku)), ...leaving]
  product.skus = skus
  product.stock = skus.reduce((sum, { stock }) => sum + stock, 0)
  const prices = skus.map(({ price }) => price).filter(Boolean)
  if (prices.length) product.price = Math.min(...prices)
}
