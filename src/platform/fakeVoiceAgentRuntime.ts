import type { VoiceAgentRuntime, VoiceCallHandlers } from './voiceAgentRuntime'

/** A room of the stand-in server. */
export interface ScriptedRoom {
  script: { question: string; answer: string }[]
}

const lettersPerBeat = 2

/** Plays a call without a sound, a few letters at each beat. While muted, the person asks nothing new. */
export function createFakeVoiceAgentRuntime(beatMs = 220): VoiceAgentRuntime {
  let timer: ReturnType<typeof setInterval> | undefined
  let isMuted = false

  function* play({ script }: ScriptedRoom, { onState, onTranscript }: VoiceCallHandlers) {
    function* say(speaker: string, text: string) {
      for (let length = lettersPerBeat; length < text.length; length += lettersPerBeat)
        yield onTranscript({ speaker, text: text.slice(0, length), final: false })
      onTranscript({ speaker, text, final: true })
    }
    function* stay(state: string, beats: number) {
      onState(state)
      for (let beat = 0; beat < beats; beat++) yield
    }

    for (const { question, answer } of script) {
      yield* stay('listening', 6)
      while (isMuted) yield
      yield* say('user', question)
      yield* stay('thinking', 5)
      onState('speaking')
      yield* say('agent', answer)
    }
    onState('listening')
  }

  return {
    async connect(room, handlers) {
      await new Promise((resolve) => setTimeout(resolve, 3 * beatMs))
      const call = play(room as ScriptedRoom, handlers)
      isMuted = false
      clearInterval(timer)
      timer = setInterval(() => call.next(), beatMs)
    },
    disconnect: async () => clearInterval(timer),
    setMuted: (muted) => (isMuted = muted),
  }
}
