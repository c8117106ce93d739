import { finishTask, tasks } from '@server/base/later'

/** Answers all that waits at the desk now: approves it, or refuses it for a reason. What that sets off waits in turn. */
export function decideAll(reasonToRefuse?: string): void {
  for (const task of [...tasks.records.values()]) finishTask(task, reasonToRefuse)
}
