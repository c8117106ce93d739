/** What the server says about the signed-in person writing to another. */
export interface RelationPolicy {
  relation: string
  canSend: boolean
  reason: string
  /** A sentence for the person. */
  hint: string
  mediaPerms?: { image?: boolean }
}

export interface ChatPermission {
  state: 'unrestricted' | 'can_greet' | 'waiting_reply' | 'blocked'
  canSend: boolean
  hint: string
  reason: string
  /** Only while sending is allowed. */
  media?: RelationPolicy['mediaPerms']
}

const establishedRelations = ['circle', 'paid', 'mutual']

/** Without a policy, which could not be read, nothing may be sent. */
export function toChatPermission(policy: RelationPolicy | undefined): ChatPermission {
  if (!policy)
    return { state: 'blocked', canSend: false, hint: '暂时无法确认会话权限，请稍后重试', reason: 'error' }
  const { relation, canSend, reason, hint, mediaPerms: media } = policy
  if (canSend && reason !== 'blocked')
    return {
      state: establishedRelations.includes(relation) ? 'unrestricted' : 'can_greet',
      canSend,
      hint,
      reason,
      media,
    }
  return { state: reason === 'waiting_reply' ? reason : 'blocked', canSend: false, hint, reason }
}
