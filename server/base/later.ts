import { notify, type Target } from './notify'
import { keep } from './records'

const minute = 60_000

/** Something that the stand-in will do in the place of the platform's people, a teacher or a shop. */
export interface Task {
  id: string
  title: string
  /** Whom it concerns. */
  userId?: string
  dueAt: number
  act(): void
  /** Only of a review. */
  refuse?(reason: string): void
}

export const tasks = keep(() => new Map<string, Task>())

/** Does something a minute from now, or after `delay` milliseconds. `title` names it on the desk. */
export function later(title: string, act: () => void, delay = minute): void {
  const id = crypto.randomUUID()
  tasks.records.set(id, { id, title, dueAt: Date.now() + delay, act })
}

/** Its target is what the notification of the verdict opens. */
export interface Review extends Partial<Target> {
  /** Of the record that waits, such as `withdrawal-${id}`. Handed in again, it takes the place of the former. */
  id: string
  /** Such as "课程《宋词十家》" or "提现申请". */
  title: string
  /** Who is told the verdict. */
  userId: string
  approve(): void
  refuse(reason: string): void
}

/** Is approved after a minute, unless somebody decides before that at /api/v1/dev/desk. */
export function waitForReview({ id, title, userId, approve, refuse, ...target }: Review): void {
  const tell = (verdict: string, content: string) =>
    notify(userId, { type: 'AUDIT', title: title + verdict, content, ...target })
  tasks.records.set(id, {
    id,
    title,
    userId,
    dueAt: Date.now() + minute,
    act() {
      approve()
      tell('已通过审核', '审核已完成，感谢你的耐心等待。')
    },
    refuse(reason) {
      refuse(reason)
      tell('未通过审核', reason)
    },
  })
}

/** For what its owner has cancelled or deleted meanwhile. */
export const withdrawFromReview = (id: string): void => void tasks.records.delete(id)

/** Does a task now, or refuses it for a reason; either way it waits no longer. */
export function finishTask(task: Task, reasonToRefuse?: string): void {
  if (!tasks.records.delete(task.id)) return
  if (reasonToRefuse === undefined) task.act()
  else task.refuse?.(reasonToRefuse)
}

/** Runs before each call. There are no timers, so a test only has to move the clock. */
export function doWhatIsDue(): void {
  const due = [...tasks.records.values()].filter(({ dueAt }) => dueAt <= Date.now())
  for (const task of due.sort((one, other) => one.dueAt - other.dueAt)) {
    try {
      finishTask(task)
    } catch (error) {
      console.error(task.title, error) // the call that happens to come by is not to blame
    }
  }
}
