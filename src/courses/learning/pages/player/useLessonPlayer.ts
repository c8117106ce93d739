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
import { failureText, isRefusal } from '@/core/server/apiAnswer'
import { onSessionChange } from '@/core/session/session'
import { toCourseDetail } from '@/courses/catalogue/course'
import { courseApi } from '@/courses/catalogue/courseApi'
import { findNextLesson } from '@/courses/catalogue/lesson'
import { playerPagePath, requireLoginForPlayer } from '@/courses/catalogue/openPlayer'
import { lessonApi } from '@/courses/learning/lessonApi'
import { createSeekProbe } from '@/courses/learning/playback/seekProbe'
import type { PlayedCourse, PlayerContent } from '@/courses/learning/playerContent'
import { toast } from '@/platform/dialogs'
import { networkChanged } from '@/platform/network'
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
  const course = ref<PlayedCourse>()
  const lessons = computed(() => course.value?.lessons ?? [])
  const lesson = shallowRef<OpenLesson>()
  /** The lesson that is on its way, while the last one goes on. */
  const switchingTo = ref('')
  const isCompleting = ref(false)
  /** What the person has chosen or begun: it outlives the lessons, and the reload after each visit elsewhere. */
  const view = reactive({
    rate: 1,
    isMuted: false,
    isAudioMode: false,
    playsOn: true,
    tab: 'catalog',
  })

  const requestedId = ref(firstLessonId)
  let epoch = 0
  let isShown = true
  /** Whoever has paused the film and looks elsewhere does not want to hear it on coming back. */
  let wasPaused = false
  let loadedFor = ''

  function takeGuard() {
    const [mine, identity] = [epoch, getPurchaseIdentityKey()]
    return () => isShown && mine === epoch && identity !== '' && identity === getPurchaseIdentityKey()
  }
  const detail = computed(() => course.value?.record && toCourseDetail(course.value.record))
  const access = useLessonAccess(courseId, detail, takeGuard, () =>
    error.value ? loadPlayer() : lesson.value?.onAccessGranted(),
  )

  function endEpoch() {
    lesson.value?.leave()
    epoch++
    switchingTo.value = ''
    isCompleting.value = false
  }

  function fail(message: string) {
    endEpoch()
    lesson.value = undefined
    error.value = message
    isLoading.value = false
  }

  function open(content: PlayerContent) {
    requestedId.value = content.id
    amendAddress(playerPagePath(courseId, content.id)) // a reload comes back to this lesson
    lesson.value = openLesson(content, {
      pageId,
      probe,
      startsPaused: wasPaused,
      isCurrent: takeGuard(),
      canWrite: access.canWrite,
      onCompletion(isCompleted) {
        const row = lessons.value.find(({ id }) => id === content.id)
        if (row) row.isCompleted = isCompleted
      },
      onFinished() {
        if (!content.nextLesson) void checkCourseCompletion()
        else if (view.playsOn) void switchLesson(content.nextLesson.id)
      },
      resourceChanged: () => fail('课程内容已更新，请重新加载'),
    })
    wasPaused = false
    if (access.canWrite()) lesson.value.onAccessGranted()
  }

  /** Where the learner goes on; whoever has not bought the course, with what may be tried. */
  function chooseLesson(): string {
    const open = access.isTrial ? lessons.value.filter(({ isFree }) => isFree) : lessons.value
    return (findNextLesson(open, ({ isCompleted }) => isCompleted) ?? lessons.value[0])?.id ?? ''
  }

  async function loadPlayer() {
    if (!isShown) return
    endEpoch()
    loadedFor = getPurchaseIdentityKey()
    isLoading.value = true
    error.value = ''
    access.forget()
    if (!courseId) return fail('缺少课程参数，请从课程页进入')
    if (!requireLoginForPlayer(courseId, requestedId.value, true)) return fail('请先登录后继续观看')

    const [mine, isCurrent] = [epoch, takeGuard()]
    const checked = access.checkCourseAccess()
    try {
      const loaded = await lessonApi.getPlayerCourse(courseId)
      if (!isCurrent()) return
      course.value = loaded
      if (!requestedId.value) {
        await checked
        requestedId.value = chooseLesson()
      }
      if (!requestedId.value) return fail('该课程暂无可播放的课时')
      const content = await lessonApi.getPlayerContent(requestedId.value, isCurrent, loaded)
      if (!isCurrent()) return
      open(content)
      isLoading.value = false
    } catch (failure) {
      await checked // whoever has not bought the course is offered it
      if (mine !== epoch) return
      // Who comes back without a connection finds the lesson as it was.
      if (!lesson.value || isRefusal(failure)) return fail(failureText(failure, '加载失败'))
      open(lesson.value.content)
      isLoading.value = false
    }
  }

  /** The lesson that runs is left only when the next one is there. */
  async function switchLesson(lessonId: string) {
    if (!course.value || switchingTo.value || lessonId === lesson.value?.content.id) return
    const row = lessons.value.find(({ id }) => id === lessonId)
    if (row && access.isLocked(row)) return access.explainLock()
    switchingTo.value = lessonId
    const isCurrent = takeGuard()
    const content = await lessonApi
      .getPlayerContent(lessonId, isCurrent, course.value)
      .catch(async (failure) => {
        if (isRefusal(failure)) await access.checkCourseAccess() // the course may have been given back meanwhile
      })
    if (!isCurrent()) return
    switchingTo.value = ''
    if (!content && row && access.isLocked(row)) return access.explainLock()
    if (!content) return void toast('课时切换失败，请重新加载')
    endEpoch()
    void access.checkCourseAccess()
    open(content)
  }

  async function completeTextLesson() {
    const current = lesson.value
    if (!current?.isCurrent() || isCompleting.value) return
    isCompleting.value = true
    if (!access.canWrite()) await access.checkCourseAccess()
    const isSaved = access.isTrial || (await current.completeText()) // of a trial nothing is saved
    if (!current.isCurrent()) return
    isCompleting.value = false
    const { nextLesson } = current.content
    if (!isSaved) void toast('进度尚未确认，请稍后重试或重新载入')
    else if (nextLesson) await switchLesson(nextLesson.id)
    else if (access.isTrial) access.explainLock()
    else await checkCourseCompletion()
  }

  /** Other lessons may have been finished in another tab, or on another phone. */
  async function checkCourseCompletion() {
    const isCurrent = takeGuard()
    const completed = await courseApi.getCompletedLessonIds(courseId)
    if (isCurrent()) for (const row of lessons.value) row.isCompleted ||= completed?.has(row.id)
  }

  function hide() {
    if (!isShown) return
    const film = lesson.value?.playback?.film
    wasPaused = film?.hasStarted === true && !film.isPlaying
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

  networkChanged.on((type) => {
    if (type !== 'none' && access.isUnconfirmed) void access.checkCourseAccess()
  })

  const stopListening = onSessionChange(() => {
    if (!loadedFor || loadedFor === getPurchaseIdentityKey()) return
    fail('账号已变化，请重新加载课程')
    access.forget()
    access.forgetBuyer()
    course.value = undefined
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
    switchingTo,
    isCourseCompleted: computed(
      () => lessons.value.length > 0 && lessons.value.every(({ isCompleted }) => isCompleted),
    ),
    /** The address may name a lesson that is not the person's. */
    isForSale: computed(
      () =>
        access.isTrial && lessons.value.some((one) => one.id === requestedId.value && access.isLocked(one)),
    ),
    isCompleting,
    seekDiagnosis: computed(probe.snapshot),
    loadPlayer,
    switchLesson,
    completeTextLesson,
  })
}
