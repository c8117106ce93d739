import { ref } from 'vue'
import { circleRefresh } from '@/circles/browse/circleRefresh'
import { articleApi } from '@/circles/posts/articleApi'
import { createPost } from '@/circles/posts/postApi'
import { getOpenPages, goBackOrHome, redirectPage } from '@/core/navigation/navigation'
import { useAction } from '@/core/page/useAction'
import { useLeaveSoon } from '@/core/page/useLeaveSoon'
import { path } from '@/core/server/path'
import { confirm, toast, toastSuccess } from '@/platform/dialogs'
import { hasContent, toWriteBody } from './editorDraft'
import { type Editor, onlyWriters } from './useEditor'

/** The three ways out of the editor: a draft, the publication, and back. `isWorking` while an upload or the AI runs. */
export function usePublishing(
  { draft, local, role, findServerDraft, saveOnServer }: Editor,
  { isWorking, hasFailedImage }: Record<'isWorking' | 'hasFailedImage', () => boolean>,
) {
  const { busy, run } = useAction()
  const isPublished = ref(false)
  const leaveSoon = useLeaveSoon()
  const isBusy = () => isWorking() || busy.value !== false || isPublished.value

  function findObstacle(): string | undefined {
    if (!draft.content.trim()) return '请输入内容'
    if (!draft.selectedCircle) return '请选择要发布到的圈子'
    if (draft.type === 'post' || role.value === 'writer') return
    return role.value === 'member' ? onlyWriters : '暂时无法确认创作权限，请保留草稿后重试'
  }

  function findPublishingObstacle(): string | undefined {
    if (draft.type === 'post') return hasFailedImage() ? '有图片未上传成功，请重试或移除后发布' : undefined
    if (!draft.title.trim()) return '请输入文章标题'
    if (!draft.cover) return '请上传文章封面（建议 16:9 横图）'
  }

  async function saveDraft(): Promise<void> {
    if (isBusy()) return
    const isKept = local.save() // first: the call may end with the session
    if (draft.type === 'post') {
      if (!hasContent(draft)) return toast('先写下一点内容')
      return toast(isKept ? '草稿已保存到本机' : '保存失败，请继续保留页面')
    }
    const obstacle = findObstacle()
    if (obstacle) return toast(obstacle)
    const save = () => saveOnServer(draft.selectedCircle ?? '')
    if (await run(save, { key: 'draft', fallback: '保存失败' })) void toastSuccess('草稿已保存')
  }

  /** Resolves the article's id; an empty one when the server tells none. */
  async function publishArticle(circleId: string): Promise<string> {
    if (!(await findServerDraft()))
      return String((await articleApi.create(circleId, toWriteBody(draft)))?.id ?? '')
    const id = await saveOnServer(circleId)
    await articleApi.publishDraft(id)
    return id
  }

  /** Resolves whether all of them are linked. */
  async function linkProducts(articleId: string): Promise<boolean> {
    if (!articleId) return !draft.linkedProducts.length
    const links = await Promise.allSettled(
      draft.linkedProducts.map(({ id, name, cover }, sortOrder) =>
        articleApi.addRecommend(articleId, id, { title: name, cover, sortOrder }),
      ),
    )
    return links.every(({ status }) => status === 'fulfilled')
  }

  async function send(circleId: string): Promise<void> {
    let articleId: string | undefined
    let isHeld = false
    if (draft.type === 'article') articleId = await publishArticle(circleId)
    else isHeld = (await createPost(circleId, draft))?.status === 'AUDITING'
    isPublished.value = true
    local.finish()
    if (isHeld) void toast('已提交，按圈规审核通过后展示')
    else if (articleId === undefined || (await linkProducts(articleId))) void toastSuccess('已发布，静候知音')
    else void toast('已发布，商品关联失败可稍后在文章中重试')
    circleRefresh.emit(circleId)
    void leaveSoon(leave)
  }

  async function publish(): Promise<void> {
    if (isBusy()) return
    const obstacle = findObstacle() ?? findPublishingObstacle()
    if (obstacle) return toast(obstacle)
    local.save()
    await run(() => send(draft.selectedCircle ?? ''), { key: 'publish', fallback: '发布失败' })
  }

  function leave(): void {
    if (getOpenPages().length > 1 || !draft.selectedCircle) goBackOrHome()
    else redirectPage(path`/pkg-circle/circles/detail?id=${draft.selectedCircle}`)
  }

  async function askToGiveUp(): Promise<void> {
    const message = '本机暂时无法保存，返回会丢失本次编辑。'
    if (
      await confirm({
        title: '草稿尚未保存',
        message,
        confirmText: '放弃并返回',
        cancelText: '继续编辑',
        isDangerous: true,
      })
    )
      leave()
  }

  function holdBack(): boolean {
    if (busy.value !== false) return true
    if (local.save()) return false
    void askToGiveUp()
    return true
  }

  return { sending: busy, isPublished, isBusy, saveDraft, publish, back: () => holdBack() || leave() }
}
