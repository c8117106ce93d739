import { listIn } from '@/core/server/listIn'
import { getJson, postJson } from '@/core/server/requestClient'
import { type FeedbackType, normalizeFeedbackTicket, type ServerTicket } from './feedback'

export const feedbackApi = {
  getFeedbackTypes: async () => listIn(await getJson('/users/feedback/types'), 'types') as FeedbackType[],

  getFeedbackHistory: async () =>
    listIn<ServerTicket>(await getJson('/users/feedback/history')).map(normalizeFeedbackTicket),

  async submitFeedback(type: string, content: string, contact = '', images: string[] = []) {
    await postJson('/users/feedback', { type, content, contact: contact || undefined, images })
    return { success: true, message: '反馈已提交' }
  },
}
