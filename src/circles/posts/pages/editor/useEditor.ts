import { reactive, ref } from 'vue'
import { circleApi } from '@/circles/browse/circleApi'
import { isPublisherRole } from '@/circles/browse/roles'
import { articleApi } from '@/circles/posts/articleApi'
import { useLocalDraft } from '@/circles/posts/useLocalDraft'
import { useAmendAddress } from '@/core/navigation/navigation'
import { useTicket } from '@/core/page/useTicket'
import { path } from '@/core/server/path'
import { createSessionChangedError } from '@/core/session/session'
import { onPageShow, usePageQuery } from '@/platform/pageStack/hooks'
import { parseArticleHtml } from '@/ui/richText/articleText'
import { hasContent, readEditorDraft, toWriteBody } from './editorDraft'

export type Editor = ReturnType<typeof useEditor>

/** What is being written, for which circle, and where it is kept: on the device, and an article also on the server. */
export function useEditor() {
  const query = usePageQuery()
  let addressedDraftId = query.draftId
  const fixedCircleId = addressedDraftId ? undefined : query.circleId
  const amendAddress = useAmendAddress()

  const draft = reactive(
    readEditorDraft({ type: query.type === 'article' ? 'article' : 'post', selectedCircle: fixedCircleId }),
  )
  const local = useLocalDraft(draft, {
    keyFor: (userId) =>
      path`draft:circle-editor:${userId}:${query.circleId || 'unassigned'}:${addressedDraftId || 'new'}`,
    read: readEditorDraft,
    hasContent,
    question: '检测到上次未发布的草稿，是否恢复继续编辑？',
  })

  const role = ref<'unknown' | 'failed' | 'writer' | 'member'>('unknown')
  const takeRoleTicket = useTicket()

  async function checkRole(): Promise<void> {
    const isValid = takeRoleTicket()
    role.value = 'unknown'
    if (!draft.selectedCircle) return
    const status = await circleApi
      .fetchMembershipStatus(draft.selectedCircle, false, { throwOnError: true })
      .catch(() => undefined)
    if (!isValid()) return
    if (!status) role.value = 'failed'
    else role.value = isPublisherRole(status.role) ? 'writer' : 'member'
    if (role.value === 'member') draft.type = 'post'
  }
  onPageShow(() => {
    if (role.value === 'failed' || role.value === 'unknown') void checkRole() // as after a sign-in
  })

  /** The server's copy of the article. It stays in the circle that it was saved in. */
  let serverDraft: { id: string; circleId: string } | undefined
  const opening = reactive({ isLoading: false, error: '' })
  const takeTicket = useTicket()

  async function loadServerDraft(id: string): Promise<boolean> {
    const isValid = takeTicket()
    Object.assign(opening, { isLoading: true, error: '' })
    try {
      const { content, circleId, layout, tags, ...article } = await articleApi.detail(id)
      if (!isValid()) throw createSessionChangedError()
      const { text, images } = parseArticleHtml(content)
      const written = { content: text, articleImages: images, articleLayout: layout, selectedTopics: tags }
      Object.assign(
        draft,
        readEditorDraft({ ...article, ...written, type: 'article', selectedCircle: circleId }),
      )
      serverDraft = { id, circleId }
    } catch (error) {
      opening.error = (error as Error).message || '草稿加载失败'
    }
    opening.isLoading = false
    return !opening.error
  }

  async function open(): Promise<void> {
    if (addressedDraftId && !(await loadServerDraft(addressedDraftId))) return
    if (serverDraft) void checkRole()
    const isRestored = await local.offer({
      fits: ({ selectedCircle }) => !fixedCircleId || selectedCircle === fixedCircleId,
      isOnServer: Boolean(serverDraft),
    })
    if (isRestored) await checkRole()
  }
  void open()

  /** Brings the server's copy up to date and resolves its id. For another circle it is made anew there. */
  async function saveOnServer(circleId: string): Promise<string> {
    const sent = JSON.stringify(draft)
    const body = toWriteBody(draft)
    const former = serverDraft
    if (former?.circleId === circleId) await articleApi.updateDraft(former.id, body)
    else {
      const id = String((await articleApi.saveDraft({ ...body, circleId }))?.id ?? '')
      if (!id) throw new Error('保存失败')
      serverDraft = { id, circleId }
      if (addressedDraftId) {
        addressedDraftId = id
        amendAddress(path`/pkg-circle/circles/editor?draftId=${id}`)
      }
      if (former) void articleApi.deleteDraft(former.id).catch(() => {}) // at worst a draft too many
    }
    // Only an address that names the draft finds it again; without one, the device's copy is the way back to it.
    if (addressedDraftId) local.noteOnServer(sent)
    return serverDraft?.id ?? ''
  }

  return {
    draft,
    local,
    role,
    opening,
    isCircleFixed: Boolean(fixedCircleId),
    hasServerDraft: () => Boolean(serverDraft),
    open,
    checkRole,
    saveOnServer,
  }
}
