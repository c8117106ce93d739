import { toQuery } from '@/core/server/path'

export interface InviteParams {
  inviterId?: string
  inviteCode?: string
}

/** A friend who has registered by one's link. */
export interface CompetitionInvitation {
  id: string
  competitionTitle: string
  nickname: string
  avatar?: string
  createdAt: string
}

export const longestParam = 128

/** What of an invitation a page passes on, so that it is still there at the registration. */
export function readInviteParams(query: Record<string, unknown>): InviteParams {
  const kept: InviteParams = {}
  for (const key of ['inviterId', 'inviteCode'] as const) {
    const value = query[key]
    if (typeof value === 'string' && value.trim() && value.length <= longestParam) kept[key] = value.trim()
  }
  return kept
}

export function appendInviteParams(link: string, invite: InviteParams): string {
  const pairs = toQuery({ ...invite })
  return pairs ? `${link}${link.includes('?') ? '&' : '?'}${pairs}` : link
}
