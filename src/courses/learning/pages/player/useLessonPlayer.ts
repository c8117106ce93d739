import {
  computed,
  type InjectionKey,
  inject,
  onMounted,
  onScopeDispose,
  reactive,
  ref,
  shallowRef,
} from 'vue'
import { useAmendAddress } from '@/core/navigation/navigation'
import { getPurchaseIdentityKey } from '@/core/purchaseIdentity/identities'
import { onSessionChange } from '@/core/session/session'
import { courseApi } from '@/courses/catalogue/courseApi'
import type { LessonItem } from '@/courses/catalogue/lesson'
import { playerPagePath, requireLoginForPlayer } from '@/courses/catalogue/openPlayer'
import { lessonApi } from '@/courses/learning/lessonApi'
import { createSeekProbe } from '@/courses/learning/playback/seekProbe'
import type { PlayerContent } from '@/courses/learning/playerContent'
import { toast } from '@/platform/dialogs'
import { onPageHide, onPageShow, onPageUnload, usePageId } from '@/platform/pageStack/hooks'
import { type OpenLesson, openLesson } from './openLesson'
import { useLessonAccess } from './useLessonAccess'

export const playerKey: InjectionKey<ReturnType<typeof useLessonPlayer>> = Symbol('player')

/** For the parts of the page. */
export const usePlayer = () => inject(playerKey)!

/**
 * Which lesson of a course is open. Everything that waits belongs to an epoch: one opening of one lesson for one person.
 * Loading, switching, hiding, closing and another account end it, and with it all answers that are still to come.
 */
export function useLessonPlayer(courseId: string, firstLessonId: string) {
  const pageId = usePageId()
  const amendAddress = useAmendAddress()
  const probe = createSeekProbe()

  const isLoading = ref(true)
  const error = ref('')
  const lessons = ref<LessonItem[]>([])
  const lesson = shallowRef<OpenLesson>()
  const isCourseCompleted = ref(false)
  const isCompleting = ref(false)
  /** What the person has chosen or begun: it outlives the lessons, and the reload after each visit elsewhere. */
  const view = reactive({
    rate: 1,
    isMuted: false,
    isAudioMode: false,
    playsOn: true,
    tab: 'catalog',
  })

  let requestedId = firstLessonId
  let epoch = 0
  let isShown = true
  let isSwitching = false
  let loadedFor = ''

  function takeGuard() {
    const [mine, identity] = [epoch, getPurchaseIdentityKey()]
    return () => isShown && mine === epoch && identity !== '' && identity === getPurchaseIdentityKey()
  }
  const access = useLessonAccess(courseId, takeGuard, () => lesson.value?.onAccessGranted())

  function endEpoch() {
    lesson.value?.leave()
    epoch++
    isSwitching = isCompleting.value = false
  }

  function fail(message: string) {
    endEpoch()
    error.value = message
    isLoading.value = false
  }

  function open(content: PlayerContent) {
    requestedId = content.id
    amendAddress(playerPagePath(courseId, content.id)) // a reload comes back to this lesson
    lesson.value = openLesson(content, {
      pageId,
      probe,
      isCurrent: takeGuard(),
      canWrite: access.canWrite,
      onCompletion(isCompleted) {
        const row = lessons.value.find(({ id }) => id === content.id)
        if (row) row.isCompleted = isCompleted
      },
      onFinished() {
        if (view.playsOn && content.nextLesson) void switchLesson(content.nextLesson.id)
      },
      resourceChanged: () => fail('课程内容已更新，请重新加载'),
    })
    void access.checkCourseAccess()
  }

  async function loadPlayer() {
    if (!isShown) return
    endEpoch()
    loadedFor = getPurchaseIdentityKey()
    isLoading.value = true
    error.value = ''
    isCourseCompleted.value = false
    access.forget()
    if (!courseId) return fail('缺少课程参数，请从课程页进入')
    if (!requireLoginForPlayer(courseId, requestedId, true)) return fail('请先登录后继续观看')

    const [mine, isCurrent] = [epoch, takeGuard()]
    try {
      const chapters = await lessonApi.getPlayerChapters(courseId)
      if (!isCurrent()) return
      lessons.value = chapters.flatMap((chapter) => chapter.lessons)
      const lessonId = requestedId || lessons.value[0]?.id
      if (!lessonId) return fail('该课程暂无可播放的课时')
      const content = await lessonApi.getPlayerContent(lessonId, isCurrent, courseId)
      if (!isCurrent()) return
      open(content)
      isLoading.value = false
      void access.loadCourse()
      void checkCourseCompletion()
    } catch (failure) {
      if (mine === epoch) fail((failure as Error).message || '加载失败')
    }
  }

  async function switchLesson(lessonId: string) {
    if (isSwitching || lessonId === lesson.value?.content.id) return
    const row = lessons.value.find(({ id }) => id === lessonId)
    if (row && access.isLocked(row)) return access.explainLock()
    endEpoch()
    isSwitching = true
    const isCurrent = takeGuard()
    const content = await lessonApi.getPlayerContent(lessonId, isCurrent, courseId).catch(() => undefined)
    if (!isCurrent()) return
    isSwitching = false
    if (content) open(content)
    else fail('课时切换失败，请重新加载')
  }

  async function completeTextLesson() {
    const current = lesson.value
    if (!current?.isCurrent() || isCompleting.value) return
    isCompleting.value = true
    if (!access.canWrite()) await access.checkCourseAccess()
    const isSaved = await current.completeText()
    if (!current.isCurrent()) return
    isCompleting.value = false
    const { nextLesson } = current.content
    if (!isSaved) void toast('进度尚未确认，请稍后重试或重新载入')
    else await (nextLesson ? switchLesson(nextLesson.id) : checkCourseCompletion())
  }

  async function checkCourseCompletion() {
    const isCurrent = takeGuard()
    const summary = await courseApi.getProgress(courseId, true).catch(() => undefined)
    if (summary?.totalLessons && summary.completedLessons >= summary.totalLessons && isCurrent())
      isCourseCompleted.value = true
  }

  function hide() {
    endEpoch()
    isShown = false
  }
  onMounted(loadPlayer)
  onPageHide(hide)
  onPageUnload(hide)
  onScopeDispose(hide)
  onPageShow(() => {
    if (isShown) return
    isShown = true
    return loadPlayer()
  })

  const stopListening = onSessionChange(() => {
    if (!loadedFor || loadedFor === getPurchaseIdentityKey()) return
    fail('账号已变化，请重新加载课程')
    access.forget()
    access.forgetBuyer()
    isCourseCompleted.value = false
    lesson.value = undefined
    lessons.value = []
  })
  onScopeDispose(stopListening)

  const place = computed(() => ({
    number: lessons.value.findIndex(({ id }) => id === lesson.value?.content.id) + 1,
    count: lessons.value.length,
  }))

  return reactive({
    courseId,
    isLoading,
    error,
    lessons,
    lesson,
    place,
    access,
    view,
    isCourseCompleted,
    isCompleting,
    seekDiagnosis: computed(probe.snapshot),
    loadPlayer,
    switchLesson,
    completeTextLesson,
  })
}
