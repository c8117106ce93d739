import { computed, reactive, ref, watch } from 'vue'
import { circleApi } from '@/circles/browse/circleApi'
import { goBackOr, redirectPage } from '@/core/navigation/navigation'
import { reviseForm } from '@/core/page/reviseForm'
import { useAction } from '@/core/page/useAction'
import { useLeaveSoon } from '@/core/page/useLeaveSoon'
import { useLocalDraft } from '@/core/page/useLocalDraft'
import { usePageContent } from '@/core/page/usePageContent'
import { useTicket } from '@/core/page/useTicket'
import { wait } from '@/core/page/wait'
import { getCurrentUserId } from '@/core/session/session'
import { toastSuccess } from '@/platform/dialogs'
import { canPublishShortVideo } from '@/video/publishGrants'
import type { VideoLibraryProduct, Visibility } from '@/video/video'
import { type VideoBody, videoApi } from '@/video/videoApi'
import { useFilmChoice } from './useFilmChoice'

export type LinkedProduct = Pick<VideoLibraryProduct, 'id' | 'name' | 'cover' | 'price'>

type Work = Awaited<ReturnType<typeof videoApi.getForEditing>>

const toBody = (work: Work): VideoBody => ({
  circleId: work.circle?.id,
  title: work.title,
  description: work.description || undefined,
  videoUrl: work.videoUrl,
  coverUrl: work.coverUrl || undefined,
  duration: work.duration || undefined,
  isPrivate: false,
  products: work.products.map(({ id }) => id),
  visibility: work.visibility,
})

/** The form of a new film or, with an `id`, of one of the person's own. `showFault` brings a marked field into sight. */
export function usePublishing({ id = '', circleId: askedCircleId = '' }, showFault: () => void) {
  const film = useFilmChoice()
  const words = reactive({ title: '', description: '' })
  const form = reactive({
    circleId: askedCircleId,
    visibility: 'CIRCLE_ONLY' as Visibility,
    products: [] as LinkedProduct[],
  })
  const titleError = ref<string>()
  const circleError = ref<string>()
  const isGuideOpen = ref(false)
  /** Percent, while the film is on its way. */
  const progress = ref<number>()

  const draft = useLocalDraft(words, {
    keyFor: (userId) => `draft:video:${userId}:${id}`,
    read: ({ title = '', description = '' }) => ({ title, description }),
    hasContent: ({ title, description }) => Boolean(title.trim() || description.trim()),
    question: '上次填写的标题和描述还在，要接着用吗？',
  })

  async function fetchWork() {
    const work = id ? await videoApi.getForEditing(id) : undefined
    if (work && work.author.id !== getCurrentUserId()) throw new Error('只能编辑自己的作品')
    return { work }
  }
  const content = usePageContent(fetchWork, undefined, { needsAccount: true, once: true })
  watch(
    () => content.value,
    (loaded) => {
      if (!loaded) return
      if (loaded.work) {
        const { title, description, videoUrl, coverUrl, duration, circle, visibility, products } = loaded.work
        Object.assign(words, { title, description })
        Object.assign(film.stored, { videoUrl, coverUrl, duration })
        Object.assign(form, { circleId: circle?.id ?? '', visibility })
        form.products = products.map((product) => ({ ...product, cover: product.image }))
      }
      void draft.offer({ isOnServer: Boolean(loaded.work) })
    },
  )

  const circles = usePageContent(circleApi.fetchMyCircleMemberships, [], {
    needsAccount: true,
    keepOnFailure: true,
  })
  const circle = computed(() => circles.value.find((one) => one.id === form.circleId))
  watch(
    () => circles.value,
    ([first]) => {
      if (!id && !circle.value && first) form.circleId = first.id
    },
  )

  function chooseCircle(circleId: string): void {
    circleError.value = undefined
    Object.assign(form, { circleId, visibility: 'CIRCLE_ONLY' })
  }

  /** A film that everybody sees already needs no grant to be changed. */
  async function mayReachAll(): Promise<boolean> {
    const work = content.value?.work
    if (work?.visibility === 'PLATFORM' && work.circle?.id === form.circleId) return true
    return canPublishShortVideo(circle.value?.id)
  }

  const takeReachTicket = useTicket()
  async function chooseVisibility(wanted: Visibility): Promise<void> {
    const [isValid, { circleId }] = [takeReachTicket(), form]
    const isAllowed = wanted === 'CIRCLE_ONLY' || (await mayReachAll())
    if (!isValid() || circleId !== form.circleId) return
    if (isAllowed) form.visibility = wanted
    else isGuideOpen.value = true
  }

  function checkFields(): boolean {
    film.error = film.isChosen ? '' : '请先选择视频'
    if (!words.title.trim()) titleError.value = '请填写标题'
    else titleError.value = words.title.length > 50 ? '标题不能超过50字' : undefined
    circleError.value = form.circleId ? undefined : '请选择所属圈子'
    return !film.error && !titleError.value && !circleError.value
  }

  const leaveSoon = useLeaveSoon()
  async function send(): Promise<void> {
    if (form.visibility === 'PLATFORM' && !(await mayReachAll())) {
      isGuideOpen.value = true
      return
    }
    if (!checkFields()) return showFault()
    progress.value = 0
    const body: VideoBody = {
      circleId: form.circleId || undefined,
      title: words.title.trim(),
      description: words.description.trim() || undefined,
      isPrivate: false,
      products: form.products.map((product) => product.id),
      visibility: form.visibility,
      ...(await film.upload((percent) => (progress.value = Math.min(90, Math.round(percent * 0.9))))),
    }
    progress.value = 95
    const work = content.value?.work
    if (work) {
      const latest = toBody(await videoApi.getForEditing(id))
      await videoApi.update(id, await reviseForm(body, toBody(work), latest))
    } else await videoApi.publish({ ...body, tags: [] })
    progress.value = 100
    draft.finish()
    await wait(300)
    void toastSuccess(id ? '已保存' : '发布成功')
    // Going back must not meet a form that would send it again.
    await leaveSoon(() => (id ? goBackOr('/videos/creator') : redirectPage('/videos')))
  }

  const { busy, run } = useAction()
  async function submit(): Promise<void> {
    if (busy.value) return
    await run(send, { fallback: '发布失败，请重试' })
    progress.value = undefined
  }

  return {
    content,
    film,
    words,
    form,
    titleError,
    circleError,
    circles,
    circle,
    isGuideOpen,
    progress,
    busy,
    chooseCircle,
    chooseVisibility,
    submit,
  }
}
