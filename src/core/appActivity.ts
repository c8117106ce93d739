import { observeOperations } from '@/platform/operations'

/** Work during which the app must not be restarted or replaced. */
export type ActivityKind = 'payment' | 'upload' | 'recording' | 'live'
type Watcher = (kinds: ActivityKind[]) => void

const running = new Map<symbol, ActivityKind>()
const watchers = new Set<Watcher>()
let isObserving = false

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

/** Payments, uploads and recordings of the platform count as activities from now on. */
export function installActivityInterceptors(): void {
  if (isObserving) return
  isObserving = true
  observeOperations(beginAppActivity)
}
