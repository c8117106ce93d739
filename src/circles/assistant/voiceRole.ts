export const voicePresets = [
  { id: 'std-female-gentle', label: '女声 · 温和' },
  { id: 'std-female-bright', label: '女声 · 明亮' },
  { id: 'std-male-steady', label: '男声 · 沉稳' },
  { id: 'std-male-warm', label: '男声 · 温厚' },
]

export const voiceRoleStatuses = {
  DRAFT: { label: '草稿' },
  PENDING_REVIEW: { label: '审核中', tone: 'info' },
  APPROVED: { label: '已发布', tone: 'success' },
  REJECTED: { label: '已驳回', tone: 'danger' },
  DISABLED: { label: '已停用', tone: 'danger' },
}

export const longestRoleTexts = { name: 20, persona: 500, prompt: 3000 }

/** What the owner writes. */
export interface VoiceRoleDraft {
  name: string
  persona: string
  prompt: string
  voiceId: string
}

/** The part that the voice assistant plays in one circle. */
export interface CircleVoiceAgent extends VoiceRoleDraft {
  status: keyof typeof voiceRoleStatuses
  /** Of the role that is live; it stays so while a later one is written or reviewed. */
  activeVersion?: number
  /** Why it was rejected. */
  reviewNote?: string
  /** What the reviewer will look at. */
  riskFlags?: string[]
}

export const toVoiceRoleDraft = (role?: Partial<VoiceRoleDraft> | null): VoiceRoleDraft => ({
  name: role?.name ?? '',
  persona: role?.persona ?? '',
  prompt: role?.prompt ?? '',
  voiceId: role?.voiceId || voicePresets[0].id,
})

/** What is wrong, by field; empty when nothing is. */
export function validateVoiceRoleDraft({ name, persona, prompt }: VoiceRoleDraft) {
  const errors: Partial<Record<keyof VoiceRoleDraft, string>> = {}
  if (!name.trim() || name.trim().length > longestRoleTexts.name) errors.name = '角色名需为 1—20 个字'
  if (!persona.trim()) errors.persona = '请填写性格与说话风格'
  if (!prompt.trim()) errors.prompt = '请填写角色提示词'
  return errors
}
