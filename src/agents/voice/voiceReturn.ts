import { toQuery } from '@/core/server/path'
import type { VoiceReturn } from '@/orders/paidServiceRoutes'
import type { VoiceContext } from './voiceSession'

const scenesWithOwnPacks = ['report_dialogue', 'teacher_report', 'circle_assistant', 'course_assistant']

/** The talk that minutes are bought for; empty for one that has no packs of its own. */
export function toVoiceReturn({ scene = '', contextId, sectionId }: VoiceReturn): VoiceReturn {
  if (!scenesWithOwnPacks.includes(scene) || !contextId) return {}
  return { scene, contextId, sectionId: scene === 'report_dialogue' ? sectionId : undefined }
}

export function topupLink(context: VoiceContext): string {
  const { scene, contextId, sectionId } = toVoiceReturn(context)
  const query = toQuery({
    circleId: scene === 'circle_assistant' ? contextId : undefined,
    returnVoiceScene: scene,
    returnVoiceContextId: contextId,
    returnVoiceSectionId: sectionId || undefined,
  })
  return `/pkg-agent/agent/yunzhu-voice-topup${query && `?${query}`}`
}
