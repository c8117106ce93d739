import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { deleteJson, getJson, postJson } from '@/core/server/requestClient'
import type { Sent } from '@/core/server/sent'
import { type SentKnowledge, toKnowledgeItem } from './knowledgeItem'

function unwrapKnowledgeList(answer: Sent<{ total: number }> | null) {
  const items = listIn<SentKnowledge>(answer, 'items', 'data', 'list').map(toKnowledgeItem)
  return { items, total: answer?.total ?? items.length }
}

export const circleKnowledgeApi = {
  listPage: async (circleId: string, page = 1, pageSize = 20) =>
    unwrapKnowledgeList(
      await getJson(path`/circles/${circleId}/knowledge?page=${page}&pageSize=${pageSize}`),
    ),

  candidatesPage: async (circleId: string, page = 1, pageSize = 20) =>
    unwrapKnowledgeList(
      await getJson(path`/circles/${circleId}/knowledge/candidates?page=${page}&pageSize=${pageSize}`),
    ),

  confirm: (circleId: string, candidateId: string) =>
    postJson(path`/circles/${circleId}/knowledge/candidates/${candidateId}/confirm`),

  reject: (circleId: string, candidateId: string) =>
    postJson(path`/circles/${circleId}/knowledge/candidates/${candidateId}/reject`),

  add: (circleId: string, content: string) =>
    postJson(path`/circles/${circleId}/knowledge`, { sourceType: 'manual', content }),

  remove: (circleId: string, itemId: string) => deleteJson(path`/circles/${circleId}/knowledge/${itemId}`),

  /** Makes candidates of the owner's recent public answers. */
  async extract(circleId: string) {
    const answer = await postJson<Sent<{ created: number; message: string }> | null>(
      path`/circles/${circleId}/knowledge/extract-candidates`,
    )
    return { created: answer?.created ?? 0, message: answer?.message ?? '' }
  },
}
