import { usePagedList } from '@/core/page/usePagedList'
import { courseApi } from './courseApi'

export const useReviewList = (courseId: string) =>
  usePagedList({
    async fetcher({ page }) {
      const { reviews, total } = await courseApi.getReviewPage(courseId, page)
      return { items: reviews, total }
    },
    endsBy: 'total',
    idOf: ({ id }) => id,
  })
