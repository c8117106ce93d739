import { path } from '@/core/server/path'
import { deleteJson, getJson, postJson } from '@/core/server/requestClient'

export interface StationAssistantSession {
  conversationId?: string
  messages?: ({ role?: string; content?: unknown; incomplete?: boolean } | null)[]
  disclaimer?: string
}

export interface StationAssistantReply {
  content?: unknown
  disclaimer?: string
  conversationId?: string
}

/** The answer comes whole, and may take longer than other calls. */
const patience = 60_000

const sessionOf = (id: string) => path`/station/assistant/session?conversationId=${id}`

export const fetchAssistantSession = async (id: string) =>
  (await getJson<StationAssistantSession | null>(sessionOf(id))) ?? {}

export const clearAssistantSession = (id: string) => deleteJson(sessionOf(id))

export async function sendAssistantChat(query: string, id: string): Promise<StationAssistantReply> {
  const body = { query, conversationId: id || undefined }
  return (
    (await postJson<StationAssistantReply | null>('/station/assistant/chat', body, undefined, patience)) ?? {}
  )
}
