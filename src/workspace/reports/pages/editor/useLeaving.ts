import { goBackOr, openPage } from '@/core/navigation/navigation'
import { path } from '@/core/server/path'
import { chooseAction, toast } from '@/platform/dialogs'
import type { WorkingCopy } from './useWorkingCopy'
import type { Writing } from './useWriting'

/** The ways out of the editor. None drops unsaved text without asking. */
export function useLeaving({ id, task, isDirty, dropEdits }: WorkingCopy, { save, saveEdits }: Writing) {
  let isAsking = false

  async function settleEdits(): Promise<boolean> {
    isAsking = true
    const choice = await chooseAction(['保存并返回', { name: '放弃本页修改', isDangerous: true }]).finally(
      () => {
        isAsking = false
      },
    )
    if (choice === 1) dropEdits()
    return choice === 0 ? save() : choice === 1
  }

  async function requestLeaveEditor() {
    if (isAsking) return
    if (task.value) return toast('请等当前操作完成后再返回')
    if (!isDirty.value || (await settleEdits())) goBackOr('/pages/paipan/index')
  }

  async function preview() {
    if (task.value) return toast('请等当前操作完成后再预览')
    if (await saveEdits()) await openPage(path`/pkg-workspace/report/preview?id=${id}`)
  }

  async function archive() {
    if (!task.value && (await saveEdits())) await openPage(path`/pkg-workspace/cases/index?fromReport=${id}`)
  }

  return { requestLeaveEditor, preview, archive }
}
