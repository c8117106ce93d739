import { shallowRef } from 'vue'
import { findVideoControl, type VideoControl } from '@/platform/videoControl'
import { isNear } from './film'

export const seekPatience = 5000

export type SeekOutcome = 'APP_CONFIRMED' | 'TIMEOUT' | 'CALL_THROWN' | 'CANCELLED' | 'PLAYER_ERROR'

/** Whether the control that got the seek belongs to the element on the page. */
type Binding =
  | 'NOT_QUERIED'
  | 'UNAVAILABLE'
  | 'NODE_MISSING'
  | 'PAGE_MISMATCH'
  | 'CONTROL_MISMATCH'
  | 'MATCH'
  | 'QUERY_THROWN'

interface Observation {
  seconds: number
  elapsedMs: number
}

export interface SeekDiagnosis {
  request: {
    /** Where the page took the film to be. */
    controlSource: number
    /** Where the film last said it was, `ageMs` ago. */
    nativeSource: number | null
    target: number
    delta: number
    duration: number
    ageMs: number | null
    playing: boolean
  }
  binding: Binding
  result: {
    outcome: SeekOutcome
    callReturned: boolean | null
    last: Observation | null
    firstNearTarget: Observation | null
    /** False once the clock has run backwards. */
    clockValid: boolean
  }
}

const isIdentified = ({ id, pageId }: VideoControl) => Boolean(id) && Number.isFinite(pageId)

function inspectBinding(control: VideoControl): Binding {
  if (!isIdentified(control)) return 'UNAVAILABLE'
  try {
    const found = findVideoControl(control.id)
    if (!found) return 'NODE_MISSING'
    if (!isIdentified(found)) return 'UNAVAILABLE'
    if (found.pageId !== control.pageId) return 'PAGE_MISMATCH'
    return found.id === control.id ? 'MATCH' : 'CONTROL_MISMATCH'
  } catch {
    return 'QUERY_THROWN'
  }
}

export type SeekProbe = ReturnType<typeof createSeekProbe>

/** Watches the first seek of a page, for when a phone's player does not follow. What it finds stays on the device. */
export function createSeekProbe() {
  const diagnosis = shallowRef<SeekDiagnosis>()
  let running:
    | (Omit<SeekDiagnosis, 'result'> & { since: number; seen: Omit<SeekDiagnosis['result'], 'outcome'> })
    | undefined

  function finish(outcome: SeekOutcome) {
    if (!running) return
    const { request, binding, seen } = running
    diagnosis.value = { request, binding, result: { outcome, ...seen } }
    running = undefined
  }

  return {
    begin(request: SeekDiagnosis['request']) {
      if (running || diagnosis.value) return
      const seen = { callReturned: null, last: null, firstNearTarget: null, clockValid: true }
      running = { request, binding: 'NOT_QUERIED', since: Date.now(), seen }
    },
    returned() {
      if (running) running.seen.callReturned = true
    },
    thrown() {
      if (running) running.seen.callReturned = false
      finish('CALL_THROWN')
    },
    inspect(control: VideoControl) {
      if (running) running.binding = inspectBinding(control)
    },
    observe(seconds: number) {
      if (!running) return
      const { seen, since, request } = running
      const elapsedMs = Date.now() - since
      if (elapsedMs < (seen.last?.elapsedMs ?? 0)) {
        seen.clockValid = false
        return
      }
      seen.last = { seconds, elapsedMs }
      if (elapsedMs <= seekPatience && isNear(seconds, request.target)) seen.firstNearTarget ??= seen.last
    },
    finish,
    snapshot: () => diagnosis.value,
  }
}
