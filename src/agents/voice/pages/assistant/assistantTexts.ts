import { type OverageFee, readOverageFee } from '@/agents/voice/offers'
import {
  type VoiceScene,
  type VoiceSession,
  type VoiceState,
  voiceUsageStateTexts,
} from '@/agents/voice/voiceSession'

export const voiceSceneTitles: Record<VoiceScene, string> = {
  plaza: '和云竹语音聊',
  report_dialogue: '和云竹聊这份报告',
  teacher_report: '老师授权AI语音解读（非本人通话）',
  classic_companion: '青禾 · 语音伴读',
  circle_assistant: '圈子语音助理',
  course_assistant: '本课程AI语音助理',
  content_guide: '云竹帮我找',
}

const stateLabels: Record<VoiceState, string> = {
  loading: '正在确认语音服务',
  not_open: '暂未开放',
  idle: '准备好了',
  connecting: '正在接通…',
  connected: '已接通',
  ending: '正在挂断…',
  ended: '通话已结束',
  failed: '没有接通',
}

export const describeState = (state: VoiceState, isMock: boolean) =>
  state === 'connected' && isMock ? '模拟会话已建立' : stateLabels[state]

export function describePrice(quota?: OverageFee): string {
  const fee = readOverageFee(quota)
  return fee
    ? `先使用已有套餐时长；无套餐或超出后按${fee}国学币/分钟，以累计实际秒数向上取整计量`
    : '先使用已有套餐时长；超额国学币费率尚未读取或配置，不从现金套餐价格推算'
}

const formatTimeout = (seconds: number) => (seconds % 60 ? `${seconds} 秒` : `${seconds / 60} 分钟`)

export const describeIdleTime = (secondsLeft: number, timeout: number) =>
  secondsLeft <= 15
    ? `${secondsLeft} 秒内没有新的输入将自动结束`
    : `${formatTimeout(timeout)}没有新的输入会自动结束`

export const describeEnd = ({ endReason, usageState }: VoiceSession, timeout: number) =>
  (endReason === 'idle_timeout'
    ? `${formatTimeout(timeout)}没有新的输入，已自动结束。`
    : '本次通话已结束。') + (voiceUsageStateTexts[usageState] ?? '')
