import { ref } from 'vue'
import { confirm, toast, toastSuccess, withLoadingMask } from '@/platform/dialogs'
import { conflicts, isDeterministicChapter, type ReportChapter } from '@/workspace/reports/report'
import { reportApi } from '@/workspace/reports/reportApi'
import { type Failure, runTask } from './runTask'
import type { WorkingCopy } from './useWorkingCopy'

const failures = {
  saving: {
    fallback: '保存失败',
    conflict: {
      signs: [conflicts.edited],
      title: '报告已有新版本',
      message: '另一设备已保存新内容。重新加载会放弃本页未保存的修改，请先复制需要保留的文字。',
      cancelText: '留在本页',
    },
  },
  drafting: {
    fallback: 'AI 起草失败',
    conflict: {
      signs: [conflicts.edited, conflicts.delivered],
      title: '报告状态已变化',
      message: '另一设备已更新这份报告，请重新加载后再继续。',
    },
  },
  rewriting: {
    fallback: '改写失败，请稍后重试',
    conflict: {
      signs: [conflicts.edited],
      title: '报告已有新版本',
      message: '另一设备保存了新的内容。重新加载后可继续改写。',
    },
  },
} satisfies Record<string, Failure>

export type Writing = ReturnType<typeof useWriting>

/** Saving, and what the AI does to the text. The AI works from the saved report, so both of its tasks save first. */
export function useWriting(copy: WorkingCopy) {
  const { id, report, task, isDirty, isLocked } = copy
  const draftedKey = ref<string>()

  /** Asked again after every dialog: something else may have begun behind it. */
  const isFree = () => Boolean(report.value) && !task.value && !isLocked.value

  async function send(status?: 'final'): Promise<boolean> {
    const edited = report.value
    if (!edited?.updatedAt) {
      void toast('报告版本缺失，请重新加载后再保存')
      return false
    }
    const work = async () => {
      copy.adopt(await copy.saveOverOwn({ ...edited, status: status ?? edited.status }))
      void toastSuccess(status ? '已定稿' : '已保存')
    }
    return runTask(copy, 'saving', work, failures.saving)
  }

  const save = async (status?: 'final') => isFree() && send(status)

  /** Resolves whether the server now holds what is shown. */
  const saveEdits = async (status?: 'final') => !isDirty.value || send(status)

  const mayDraft = (chapter: ReportChapter) =>
    !isLocked.value &&
    !isDeterministicChapter(chapter) &&
    Boolean(report.value?.paipan || chapter.body.trim())

  async function draft(chapter: ReportChapter) {
    if (!isFree() || !mayDraft(chapter)) return
    const message = report.value?.paipan
      ? '本章已有内容，AI 起草会覆盖它。'
      : 'AI 将按本章原稿润色，不补充新的盘面判断，并会覆盖当前正文。'
    if (chapter.body.trim() && !(await confirm({ title: '覆盖本章正文？', message }))) return
    if (!isFree() || !(await saveEdits()) || !isFree()) return

    const work = async () => {
      const { text } = await reportApi.draftReportChapter(id, chapter.key)
      const current = report.value?.chapters.find(({ key }) => key === chapter.key) // a save has replaced them all
      if (current) copy.setBody(current, text, true)
    }
    draftedKey.value = chapter.key
    await runTask(copy, 'drafting', work, failures.drafting)
    draftedKey.value = undefined
  }

  async function rewrite() {
    const question = {
      title: '改写成给客户看的话',
      message: '会把各章改得更通俗、用你对客户说话的口吻；盘面结论不变。改完仍可继续编辑。',
      confirmText: '开始改写',
    }
    if (!isFree() || !(await confirm(question)) || !isFree() || !(await saveEdits()) || !isFree()) return

    const work = async () => {
      const answer = await withLoadingMask(reportApi.rewriteReportForClient(id), '正在改写…')
      copy.adopt(answer.report)
      void toast(`已改写 ${answer.rewritten} 章${answer.failed > 0 ? `，${answer.failed} 章未成功` : ''}`)
    }
    await runTask(copy, 'rewriting', work, failures.rewriting)
  }

  return { draftedKey, isFree, save, saveEdits, mayDraft, draft, rewrite }
}
