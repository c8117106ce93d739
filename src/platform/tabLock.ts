/** What a task has stored reaches other tabs by a slower road than the lock does, so the lock is kept a little longer. */
const storageDelayMs = 250

function withBrowserLock<Result>(name: string, task: () => Promise<Result>): Promise<Result> {
  return new Promise((resolve, reject) => {
    const run = async () => {
      await Promise.resolve().then(task).then(resolve, reject)
      await new Promise((release) => setTimeout(release, storageDelayMs))
    }
    navigator.locks.request(name, run).catch(reject)
  })
}

const queues = new Map<string, Promise<unknown>>()

/**
 * Runs the task while no other task of this name runs, in this tab or another. What the task decides on must be read
 * inside it: another tab may have changed it during the wait. A task must not ask for its own lock again.
 *
 * A browser has locks only on secure pages; elsewhere the tasks of this tab at least take turns.
 */
export function withTabLock<Result>(name: string, task: () => Promise<Result>): Promise<Result> {
  if (navigator.locks) return withBrowserLock(name, task)
  const result = (queues.get(name) ?? Promise.resolve()).then(task)
  const turn = result
    .catch(() => {})
    .then(() => {
      if (queues.get(name) === turn) queues.delete(name)
    })
  queues.set(name, turn)
  return result
}
