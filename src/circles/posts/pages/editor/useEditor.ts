import { reactive, ref } from 'vue'
import { circleApi } from '@/circles/browse/circleApi'
import { isPublisherRole } from '@/circles/browse/roles'
import { articleApi } from '@/circles/posts/articleApi'
import { useAmendAddress } from '@/core/navigation/navigation'
import { reviseForm } from '@/core/page/reviseForm'
import { useLocalDraft } from '@/core/page/useLocalDraft'
import { useTicket } from '@/core/page/useTicket'
import { failureText, isRefusal } from '@/core/server/apiAnswer'
import { path } from '@/core/server/path'
import { createSessionChangedError } from '@/core/session/session'
import { toast } from '@/platform/dialogs'
import { onPageShow, usePageQuery } from '@/platform/pageStack/hooks'
import { type EditorLocalDraft, hasContent, readEditorDraft, toEditorDraft, toWriteBody } from './editorDraft'

/** The server's copy of an article. It stays in the circle that it was saved in. */
interface ServerDraft {
  id: string
  circleId: string
  /** As it was when it was last read or written here. */
  began?: EditorLocalDraft
}

export const onlyWriters = '仅圈主/合伙人/管理员可发文章'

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
    if (role.value !== 'member' || draft.type === 'post') return
    if (hasContent(draft))
      void toast(onlyWriters) // it would lose all that a post has no place for
    else draft.type = 'post'
  }
  onPageShow(() => {
    if (role.value === 'failed' || role.value === 'unknown') void checkRole() // as after a sign-in
  })

  let serverDraft: ServerDraft | undefined
  const opening = reactive({ isLoading: false, error: '' })
  const takeTicket = useTicket()

  async function loadServerDraft(id: string): Promise<boolean> {
    const isValid = takeTicket()
    Object.assign(opening, { isLoading: true, error: '' })
    try {
      const article = await articleApi.detail(id)
      if (!isValid()) throw createSessionChangedError()
      Object.assign(draft, toEditorDraft(article))
      serverDraft = { id, circleId: article.circleId, began: toEditorDraft(article) }
    } catch (error) {
      // A draft that was deleted elsewhere will never load: what the device has of it is all that is left.
      const isRescued = isRefusal(error) && error.status === 404 && local.hasCopy()
      if (!isRescued) opening.error = failureText(error, '草稿加载失败')
    }
    opening.isLoading = false
    return !opening.error
  }

  async function open(): Promise<void> {
    if (addressedDraftId && !(await loadServerDraft(addressedDraftId))) return
    if (serverDraft) void checkRole()
    await local.offer({
      fits: ({ selectedCircle }) => !fixedCircleId || selectedCircle === fixedCircleId,
      isOnServer: Boolean(serverDraft),
      onRestored: checkRole,
    })
  }
  void open()
  onPageShow(() => {
    if (opening.error) void open() // as after a sign-in
  })

  /** A copy from the device goes on with its server draft, unless that has been changed, published or deleted since. */
  async function findServerDraft(): Promise<ServerDraft | undefined> {
    const { savedAs } = draft
    if (serverDraft || !savedAs?.updatedAt) return serverDraft
    const { items } = await articleApi.getDrafts()
    const same = items.find(
      ({ id, updatedAt }) => String(id) === savedAs.id && updatedAt === savedAs.updatedAt,
    )
    if (same) serverDraft = { id: savedAs.id, circleId: String(same.circleId) }
    return serverDraft
  }

  /** Another phone may have saved the draft since: what was changed here goes on top of that. */
  async function takeNewer(id: string, began: EditorLocalDraft): Promise<void> {
    const latest = toEditorDraft(await articleApi.detail(id))
    Object.assign(draft, await reviseForm({ ...draft }, began, latest))
  }

  /** Brings the server's copy up to date and resolves its id. For another circle it is made anew there. */
  async function saveOnServer(circleId: string): Promise<string> {
    const former = await findServerDraft()
    const keptId = former?.circleId === circleId ? former.id : undefined
    if (keptId && former?.began) await takeNewer(keptId, former.began)
    const sent = JSON.stringify({ ...draft, linkedProducts: [] }) // products are linked when it is published
    const body = toWriteBody(draft)
    const saved = await (keptId
      ? articleApi.updateDraft(keptId, body)
      : articleApi.saveDraft({ ...body, circleId }))
    const id = keptId ?? String(saved?.id ?? '')
    if (!id) throw new Error('保存失败')
    serverDraft = { id, circleId, began: toEditorDraft({ ...body, circleId }) }
    if (former && !keptId) void articleApi.deleteDraft(former.id).catch(() => {}) // at worst a draft too many

    // Only an address that names the draft finds it again; without one, the device's copy is the way back to it.
    if (addressedDraftId) {
      addressedDraftId = id
      amendAddress(path`/pkg-circle/circles/editor?draftId=${id}`)
      local.noteOnServer(sent)
    } else {
      draft.savedAs = { id, updatedAt: saved?.updatedAt }
      local.save()
    }
    return id
  }

  return {
    draft,
    local,
    role,
    opening,
    isCircleFixed: Boolean(fixedCircleId),
    findServerDraft,
    open,
    checkRole,
    saveOnServer,
  }
}
