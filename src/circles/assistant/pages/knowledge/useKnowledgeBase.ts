import { circleKnowledgeApi } from '@/circles/assistant/knowledgeApi'
import type { KnowledgeItem } from '@/circles/assistant/knowledgeItem'
import { useCountedList } from '@/circles/browse/useCountedList'
import { useAction } from '@/core/page/useAction'
import { usePageContent } from '@/core/page/usePageContent'
import { confirm, longToast, toast, toastSuccess } from '@/platform/dialogs'

/** Both lists of a circle's knowledge base, and all that changes them. */
export function useKnowledgeBase(circleId: string) {
  const useList = (read: typeof circleKnowledgeApi.listPage) =>
    useCountedList((page) => read(circleId, page).then(({ items, total }) => ({ data: items, total })))
  const entries = useList(circleKnowledgeApi.listPage)
  const candidates = useList(circleKnowledgeApi.candidatesPage)

  async function refreshBoth() {
    await Promise.all([entries.refresh(), candidates.refresh()])
    const error = entries.error.value || candidates.error.value
    if (error) throw new Error(error)
    return true
  }
  const content = usePageContent(refreshBoth, undefined, { id: circleId, needsAccount: true, once: true })

  const reload = () => Promise.all([entries.revalidate(), candidates.revalidate()])

  /** One item at a time, and it stays busy until it has left its list. */
  const { busy: busyItemId, run } = useAction()
  function change(
    { id }: KnowledgeItem,
    call: typeof circleKnowledgeApi.remove,
    tell: () => unknown,
    fallback: string,
  ) {
    return run(() => call(circleId, id).then(tell), { key: id, fallback, reload })
  }

  const accept = (item: KnowledgeItem) =>
    change(item, circleKnowledgeApi.confirm, () => toastSuccess('已入库'), '操作失败')
  const ignore = (item: KnowledgeItem) =>
    change(item, circleKnowledgeApi.reject, () => toast('已忽略'), '操作失败')

  async function remove(item: KnowledgeItem) {
    const message = '删除后 AI 将不再依据这条内容回答，确定删除？'
    if (await confirm({ title: '删除知识条目', message, isDangerous: true }))
      await change(item, circleKnowledgeApi.remove, () => toast('已删除'), '删除失败')
  }

  const extraction = useAction()
  async function extractAndShow() {
    const { created, message } = await circleKnowledgeApi.extract(circleId)
    void longToast(message || (created ? `已提炼 ${created} 条候选` : '暂无可提炼内容'))
  }
  const extract = () => extraction.run(extractAndShow, { fallback: 'AI 提炼失败，请稍后再试', reload })

  return {
    content,
    entries,
    candidates,
    busyItemId,
    accept,
    ignore,
    remove,
    isExtracting: extraction.busy,
    extract,
  }
}
