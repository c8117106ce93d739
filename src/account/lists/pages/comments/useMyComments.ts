import { reactive } from 'vue'
import { activityApi } from '@/account/activity/activityApi'
import type { MyComment } from '@/account/activity/comments'
import { useManaging } from '@/account/lists/useManaging'
import { useAction } from '@/core/page/useAction'
import { usePagedList } from '@/core/page/usePagedList'
import { acceptGone } from '@/core/server/apiAnswer'
import { toast, toastSuccess } from '@/platform/dialogs'

export function useMyComments() {
  const comments = usePagedList<MyComment>({
    fetcher: async ({ page, pageSize }) => ({ items: await activityApi.getMyComments(page, pageSize) }),
    idOf: ({ id }) => id,
    needsAccount: true,
  })
  const managing = useManaging()
  /** The id of the one comment that is being deleted, or true for a batch. */
  const { busy: deleting, run } = useAction()
  const deleted = reactive(new Set<string>())
  const isListed = ({ id }: MyComment) => !deleted.has(id)

  async function remove(id: string) {
    await activityApi.deleteMyComment(id).catch(acceptGone)
    deleted.add(id)
  }

  /** Later comments have moved up into the pages that are shown, and replies have gone with what they answered. */
  const closeGaps = () => void comments.revalidate()

  async function deleteOne(id: string) {
    if (!(await run(() => remove(id), { key: id, fallback: '删除失败，请重试' }))) return
    void toastSuccess('评论已删除')
    closeGaps()
  }

  /** What has replies goes last: one's own replies to it may be among the selected. */
  async function deleteSelected() {
    const chosen = comments.list.value
      .filter(({ id }) => managing.selected.value.has(id))
      .sort((one, other) => Number(one.hasReply) - Number(other.hasReply))
    const failed: MyComment[] = []
    for (const comment of chosen) await remove(comment.id).catch(() => failed.push(comment))

    const count = chosen.length - failed.length
    closeGaps()
    if (failed.length) {
      managing.select(failed)
      void toast(count ? `已删除 ${count} 条，${failed.length} 条失败` : '删除失败，请稍后重试')
    } else {
      managing.manage(false)
      void toastSuccess(`已删除 ${count} 条评论`)
    }
  }

  return { ...managing, comments, isListed, deleting, deleteOne, deleteSelected: () => run(deleteSelected) }
}
