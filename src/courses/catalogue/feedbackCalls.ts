import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { getJson, getJsonSilent, postForResult, postJson, putJson } from '@/core/server/requestClient'
import { type Sent, toNumber } from '@/core/server/sent'
import { type CourseQuestionPage, normalizeCourseQuestion, type ServerQuestion } from './question'
import {
  type CourseRatingSummary,
  type CourseReview,
  type CourseReviewPage,
  type MyReviewStatus,
  normalizeCourseReviews,
} from './review'

type Counted = { total?: unknown } | null

/** What learners say of a course and ask about it. */
export const feedbackCalls = {
  getReviews: async (courseId: string): Promise<CourseReview[]> =>
    normalizeCourseReviews(await getJson(path`/courses/${courseId}/reviews`)),

  async getReviewPage(courseId: string, page = 1): Promise<CourseReviewPage> {
    const answer = await getJson<Counted>(path`/courses/${courseId}/reviews?page=${page}&pageSize=20`)
    return { reviews: normalizeCourseReviews(answer), total: toNumber(answer?.total) }
  },

  async getReviewRating(courseId: string): Promise<CourseRatingSummary> {
    const answer = await getJsonSilent<Sent<CourseRatingSummary> | null>(path`/courses/${courseId}/rating`)
    return { avgRating: toNumber(answer?.avgRating), reviewCount: toNumber(answer?.reviewCount) }
  },

  getMyReviewStatus: (courseId: string) =>
    getJson<MyReviewStatus | null>(path`/courses/${courseId}/reviews/my`),

  createReview: (courseId: string, rating: number, content: string) =>
    postJson(path`/courses/${courseId}/reviews`, { rating, content }),

  replyReview: (reviewId: string, reply: string) =>
    putJson(path`/courses/reviews/${reviewId}/reply`, { reply }),

  async getQuestions(courseId: string, page = 1): Promise<CourseQuestionPage> {
    const answer = await getJson<Counted>(path`/courses/${courseId}/questions?page=${page}&pageSize=20`)
    const questions = listIn<ServerQuestion>(answer, 'questions').map(normalizeCourseQuestion)
    return { questions, total: toNumber(answer?.total) }
  },

  async askAssistant(courseId: string, question: string): Promise<string> {
    const { answer } = await postForResult<{ answer: string }>(path`/courses/${courseId}/assistant/ask`, {
      question,
    })
    return answer
  },

  async askQuestion(courseId: string, question: string, lessonId?: string): Promise<void> {
    await postJson(path`/courses/${courseId}/questions`, { question, chapterId: lessonId || undefined })
  },
}
