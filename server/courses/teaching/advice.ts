import { addAdvisor } from '@server/content/desk/advisor'
import { listReviews } from '@server/courses/catalogue/reviews'
import { path } from '@/core/server/path'
import { listCoursesBy } from './publishing'

addAdvisor('LECTURER', (userId) =>
  listCoursesBy(userId).flatMap(({ id, title }) => {
    const open = listReviews(id).filter(({ reply }) => !reply)
    if (!open.length) return []
    const isDispleased = open.some(({ rating }) => rating <= 3)
    return {
      id: `unanswered-${open[0].id}`,
      severity: isDispleased ? 'WARN' : 'INFO',
      content: `「${title}」有 ${open.length} 条评价还没有回复${isDispleased ? '，其中有学员不太满意' : ''}。`,
      actions: [
        {
          label: '去回复',
          type: 'NAVIGATE',
          target: path`/pkg-creator/course-reviews/index?id=${id}&title=${title}`,
        },
      ],
    }
  }),
)
