export interface VoiceTranscriptSegment {
  /** "user", or anything else for the agent. */
  speaker: string
  text: string
  /** It will not change any more. */
  final: boolean
}

export interface VoiceCallHandlers {
  /** "listening", "thinking", "speaking", "reconnecting", "ended" … */
  onState(state: string): void
  onTranscript(segment: VoiceTranscriptSegment): void
  onError(error: { message?: string }): void
}

/** What carries a call with an agent: microphone, sound and captions. It comes from outside the app. */
export interface VoiceAgentRuntime {
  /** Takes the server's room as it came, and resolves when the call is up. */
  connect(room: unknown, handlers: VoiceCallHandlers): Promise<void>
  disconnect(): Promise<void>
  setMuted?(muted: boolean): unknown
}

const host = globalThis as { __VEXO_VOICE_AGENT_RUNTIME__?: Partial<VoiceAgentRuntime> }

export function getVoiceAgentRuntime(): VoiceAgentRuntime | undefined {
  const runtime = host.__VEXO_VOICE_AGENT_RUNTIME__
  const isWhole = typeof runtime?.connect === 'function' && typeof runtime.disconnect === 'function'
  return isWhole ? (runtime as VoiceAgentRuntime) : undefined
}

export const hasVoiceAgentRuntime = (): boolean => Boolean(getVoiceAgentRuntime())

/** For a development setting and tests; a real one puts itself there. */
export function setVoiceAgentRuntime(runtime: VoiceAgentRuntime | undefined): void {
  host.__VEXO_VOICE_AGENT_RUNTIME__ = runtime
}
