import type { RequestError } from '@/core/server/apiAnswer'

export const voiceScenes = [
  'plaza',
  'report_dialogue',
  'classic_companion',
  'circle_assistant',
  'course_assistant',
  'teacher_report',
  'content_guide',
] as const

export type VoiceScene = (typeof voiceScenes)[number]

export const isVoiceScene = (value: unknown): value is VoiceScene => voiceScenes.includes(value as VoiceScene)

/** What a talk is about: a report, a circle, a course, a paragraph. */
export interface VoiceContext {
  scene: VoiceScene
  contextId?: string
  sectionId?: string
  intent?: string
}

export interface VoiceCapabilities {
  /** Its sessions are simulated, and cost nothing. */
  isMock?: boolean
  available?: boolean
  userMessage?: string
  /** A scene without an entry is open. */
  scenes?: Partial<Record<string, { open?: boolean }>>
}

export interface VoiceSession {
  id: string
  /** One of `voiceScenes`, or "device". */
  scene: string
  status: string
  isMock: boolean
  endReason?: string
  usageState: string
  startedAt: string
  /** Null until the server has a figure. */
  usedSeconds: number | null
}

export interface VoiceSessionStart {
  available: boolean
  userMessage?: string
  session?: VoiceSession
  context?: { topic?: string }
  /** Why the server has not opened it. */
  error?: { message: string; retryable: boolean }
  policy?: { idleTimeoutSeconds?: number }
}

export const satisfactions = { satisfied: '有帮助', neutral: '一般', unsatisfied: '没帮上' }

export type Satisfaction = keyof typeof satisfactions

export type VoiceState =
  'loading' | 'not_open' | 'idle' | 'connecting' | 'connected' | 'ending' | 'ended' | 'failed'

type Table<Value = string> = Readonly<Partial<Record<string, Value>>>

const statesByStatus: Table<VoiceState> = {
  reserved: 'connecting',
  active: 'connected',
  ending: 'ending',
  ended: 'ended',
  cancelled: 'ended',
  failed: 'failed',
}

export const mapVoiceSessionState = (session?: VoiceSession): VoiceState =>
  statesByStatus[session?.status ?? ''] ?? 'idle'

export const voiceSessionStatusLabels: Table<{ label: string; tone?: string }> = {
  reserved: { label: '接通中', tone: 'info' },
  active: { label: '通话中', tone: 'info' },
  ending: { label: '挂断中', tone: 'info' },
  ended: { label: '已结束' },
  cancelled: { label: '已取消' },
  failed: { label: '未接通', tone: 'danger' },
}

export const voiceUsageStateTexts: Table = {
  none: '未产生语音用量',
  pending: '等待语音服务回传时长',
  vendor: '按语音服务记录的时长',
  estimated: '时长为估算，待核对',
  unknown: '时长未知，待核对（不会按此扣费）',
  mock: '模拟会话，非真实用量',
}

export const voiceSceneTags: Table = {
  plaza: '广场角色',
  circle_assistant: '圈子助理',
  course_assistant: '课程助理',
  classic_companion: '古籍伴读',
  teacher_report: '老师报告AI解读',
  report_dialogue: '报告对话',
  content_guide: '内容导览',
  device: '硬件设备',
}

/** 1分15秒, 40秒 */
export function formatUsedTime({
  usedSeconds,
  usageState,
}: Pick<VoiceSession, 'usedSeconds' | 'usageState'>): string {
  if (usedSeconds == null) return usageState === 'unknown' ? '时长未知' : ''
  return `${usedSeconds >= 60 ? `${Math.floor(usedSeconds / 60)}分` : ''}${usedSeconds % 60}秒`
}

/** Whether a call has failed because this server has no voice service at all. */
export const isNotDeployed = (error: unknown): boolean =>
  /请求的接口不存在|^请求失败\(404\)$/.test((error as RequestError).message)
