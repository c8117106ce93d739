export type Specs = Record<string, string>

export interface MerchantSku {
  id: string
  specs: Specs
  price?: number
  stock?: number
  image?: string
}

export interface MerchantProduct {
  id: string
  title: string
  intro: string
  /** The addresses of its long pictures, one to a line, or a text. */
  detail: string
  /** The first is the cover. */
  images: string[]
  categoryId: string
  tags: string[]
  /** ON_SALE, OFF_SHELF or PENDING. */
  status: string
  /** Yuan. */
  price?: number
  originalPrice?: number
  /** What can be sold, of all SKUs together. */
  stock?: number
  salesCount: number
  skus: MerchantSku[]
}

export interface ProductPayload
  extends Pick<
    MerchantProduct,
    'title' | 'intro' | 'detail' | 'images' | 'categoryId' | 'tags' | 'originalPrice'
  > {
  price: number
  stock: number
  /** Stays out of review. */
  draft: boolean
  /** Its SKUs follow, and it is not sold without one meanwhile. */
  multiSku: boolean
}

export const haveEqualSpecs = (one: Specs, other: Specs): boolean =>
  Object.keys(one).length === Object.keys(other).length &&
  Object.entries(one).every(([name, value]) => other[name] === value)

export const isDetailImage = (line: string): boolean => /^https?:\/\//.test(line)

const badges: Record<string, { label: string; tone?: string }> = {
  ON_SALE: { label: '已上架', tone: 'success' },
  OFF_SHELF: { label: '已下架' },
  PENDING: { label: '审核中', tone: 'warning' },
}

export const productStatusBadge = ({ status, stock = 0 }: MerchantProduct) =>
  status === 'ON_SALE' && stock <= 0
    ? { label: '已售罄', tone: 'danger' }
    : (badges[status] ?? { label: '未知' })

export const isLowStockProduct = ({ status, stock = 0 }: MerchantProduct): boolean =>
  status === 'ON_SALE' && stock <= 5
