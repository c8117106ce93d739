import { listIn } from '@/core/server/listIn'
import { toQuery } from '@/core/server/path'
import { getJson, getJsonPage } from '@/core/server/requestClient'
import { allCoursesTab, type CourseCard, type CourseCategoryTab, normalizeCourseListItem } from './course'
import { offerCalls } from './offerCalls'
import { type FlashSaleOffer, type RecommendedCourse, toFlashSaleOffers, toRecommendedCourse } from './offers'
import { type ServerCourse, unwrapList } from './serverCourse'

export interface CourseQuery {
  category?: string
  keyword?: string
  free?: boolean
  sort?: string
  page?: number
  pageSize?: number
  minPrice?: number
  maxPrice?: number
}

export const courseListApi = {
  async list(asked: CourseQuery = {}): Promise<{ items: CourseCard[]; total: number }> {
    const { page = 1, pageSize = 20, category, keyword, free, sort, minPrice, maxPrice } = asked
    const categoryLevel1 = category === allCoursesTab.id ? undefined : category
    const query = toQuery({
      page,
      pageSize,
      categoryLevel1,
      keyword,
      free: free || undefined,
      sort,
      minPrice,
      maxPrice,
    })
    const { items, total } = await getJsonPage<ServerCourse>(`/courses?${query}`)
    return { items: items.map(normalizeCourseListItem), total }
  },

  async getCategoryTabs(): Promise<CourseCategoryTab[]> {
    const categories = listIn<{ name: string }>(await getJson('/courses/category-tabs'))
    return [allCoursesTab, ...categories.map(({ name = '' }) => ({ id: name, name }))]
  },

  getRecommended: async (): Promise<RecommendedCourse[]> =>
    unwrapList<ServerCourse>(await getJson('/courses?page=1&pageSize=3&sort=popular'))
      .slice(0, 3)
      .map(toRecommendedCourse),

  getFlashSale: async (): Promise<FlashSaleOffer[]> => toFlashSaleOffers(await offerCalls.getSaleCourses()),
}
