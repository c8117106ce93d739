import { recordingFailed, recordingStarted, recordingStopped } from '@/platform/recorder'

/** Work during which the app must not be restarted or replaced. */
export type ActivityKind = 'payment' | 'upload' | 'recording' | 'live'
type Watcher = (kinds: ActivityKind[]) => void

const running = new Map<symbol, ActivityKind>()
const watchers = new Set<Watcher>()

/** Each kind that runs now, once, the longest running first. */
export const listAppActivities = (): ActivityKind[] => [...new Set(running.values())]

function tell(watcher: Watcher): void {
  try {
    watcher(listAppActivities())
  } catch {} // the next watcher must still hear of it
}

/** Call the result when the activity is over. */
export function beginAppActivity(kind: ActivityKind): () => void {
  const token = Symbol(kind)
  running.set(token, kind)
  for (const watcher of [...watchers]) tell(watcher)
  return () => {
    running.delete(token)
    for (const watcher of [...watchers]) tell(watcher)
  }
}

/** Called at once and after every change. Call the result to stop watching. */
export function watchAppActivities(watcher: Watcher): () => void {
  watchers.add(watcher)
  tell(watcher)
  return () => void watchers.delete(watcher)
}

/** For the start of the app: from then on the phone's recorder counts as an activity while it runs. */
export function installActivityInterceptors(): void {
  let end: (() => void) | undefined
  const stop = () => {
    end?.()
    end = undefined
  }
  recordingStarted.on(() => {
    end ??= beginAppActivity('recording')
  })
  recordingStopped.on(stop)
  recordingFailed.on(stop)
}
