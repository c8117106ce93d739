import { Refusal } from '@server/base/answers'
import { keep } from '@server/base/records'
import { products } from '@server/catalogue/products'
import { courses, isListed } from '@server/courses/catalogue/courses'
import { isTextCourse } from '@server/courses/learning/openLesson'
import type { Order } from '@server/orders/order'
import type { ManagedBrandContext } from '@/workspace/store/managedBrand'

/** The one brand that the stand-in knows. It has no stock or orders of its own: they are the platform's. */
export const brand = keep(
  (): ManagedBrandContext => ({
    applicationId: 'vexo',
    brand: { name: '墨灯书斋' },
    applicationSubject: '墨灯书斋文化工作室',
    tradingSubject: '墨灯国学平台',
    operatingStatus: 'ACTIVE',
  }),
)

export function needTrading(): void {
  if (brand.records.operatingStatus === 'EXPIRED_RESTRICTED')
    throw new Refusal('品牌服务期已满，暂不提供商品与课程', 403, 403)
}

const listOwnGoods = () => products.records.filter(({ merchantId }) => !merchantId)

/** The store offers no choice of sizes. */
export const listBrandProducts = () => listOwnGoods().filter(({ skus }) => !skus.length)

/** The store has no player. */
export const listBrandCourses = () =>
  courses.records.filter((course) => isListed(course) && isTextCourse(course))

export function needOffered<Item extends { id: string }>(items: Item[], id: unknown): Item {
  needTrading()
  const item = items.find((one) => one.id === id)
  if (!item) throw new Refusal('品牌未提供这项商品或课程', 404, 404)
  return item
}

export function isBrandOrder({ type, targetId }: Order): boolean {
  const items = type === 'COURSE' ? listBrandCourses() : listOwnGoods()
  return ['COURSE', 'PRODUCT'].includes(type) && items.some(({ id }) => id === targetId)
}
