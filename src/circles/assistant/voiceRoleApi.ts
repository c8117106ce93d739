import { path } from '@/core/server/path'
import { getJson, postForResult, putForResult } from '@/core/server/requestClient'
import type { CircleVoiceAgent, VoiceRoleDraft } from './voiceRole'

/** Null while the circle has none. */
export const fetchCircleVoiceAgent = (circleId: string) =>
  getJson<CircleVoiceAgent | null>(path`/circles/${circleId}/voice-agent`)

export const saveCircleVoiceAgent = (circleId: string, { name, persona, prompt, voiceId }: VoiceRoleDraft) =>
  putForResult<CircleVoiceAgent>(path`/circles/${circleId}/voice-agent`, {
    name: name.trim(),
    persona: persona.trim(),
    prompt: prompt.trim(),
    voiceId,
  })

export const submitCircleVoiceAgent = (circleId: string) =>
  postForResult<CircleVoiceAgent>(path`/circles/${circleId}/voice-agent/submit`)
