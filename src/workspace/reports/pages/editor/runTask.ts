import { failureText } from '@/core/server/apiAnswer'
import { confirm, toast } from '@/platform/dialogs'
import type { Task, WorkingCopy } from './useWorkingCopy'

export interface Failure {
  /** For an error without words. */
  fallback: string
  /** What is asked when the error holds one of these `signs`: the server has something newer. */
  conflict?: { signs: string[]; title: string; message: string; cancelText?: string }
}

/** Resolves whether the work was done. A conflict offers a reload, and never overwrites either side by itself. */
export async function runTask(copy: WorkingCopy, task: Task, work: () => Promise<unknown>, failure: Failure) {
  const outer = copy.task.value // a delivery saves first
  copy.task.value = task
  try {
    await work()
    return true
  } catch (error) {
    void tell(copy, failureText(error, ''), failure)
    return false
  } finally {
    copy.task.value = outer
  }
}

async function tell(copy: WorkingCopy, message: string, { fallback, conflict }: Failure) {
  if (!conflict?.signs.some((sign) => message.includes(sign))) return toast(message || fallback)
  const { signs, ...question } = conflict
  if (await confirm({ ...question, confirmText: '重新加载' })) await copy.reload()
}
