import { postJson } from '@/core/server/requestClient'

/** Films and recordings are opened to a teacher by the platform's people, who read the feedback. */
export const applyForFilmedCourses = () =>
  postJson('/users/feedback', { type: 'feature', content: '申请开通音视频课程' })
