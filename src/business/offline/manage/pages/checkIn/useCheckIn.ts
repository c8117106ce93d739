import { nextTick, reactive, ref, shallowRef } from 'vue'
import { useStationId } from '@/business/offline/manage/desk'
import { offlineManageApi } from '@/business/offline/offlineManageApi'
import type { OfflineCourseRegistration } from '@/business/offline/offlineRecords'
import { failureText } from '@/core/server/apiAnswer'
import { toast } from '@/platform/dialogs'
import { scanCode } from '@/platform/scanner'
import { nameOf } from './roster'
import type { useRoster } from './useRoster'

type Outcome = { name: string; clock: string } | { refusal: string }

/** Takes one ticket at a time, by the camera or by its six digits. */
export function useCheckIn(desk: ReturnType<typeof useRoster>) {
  const stationId = useStationId()
  const outcome = shallowRef<Outcome>()
  const isBusy = ref(false)
  const panel = reactive({ isOpen: false, code: '', error: '' })
  let isScanning = false

  async function showArrival({ courseId, userId }: OfflineCourseRegistration) {
    // A scan takes any of today's tickets of the station, so the desk turns to the course that it is for.
    if (desk.courses.value?.some(({ id }) => id === courseId)) desk.chosenId = courseId
    await nextTick()
    await desk.roster.load()
    const name = nameOf(desk.roster.value.find((entry) => entry.userId === userId))
    outcome.value = { name, clock: new Date().toTimeString().slice(0, 8) }
    panel.isOpen = false
  }

  async function take(send: () => Promise<OfflineCourseRegistration>, refuse: (reason: string) => void) {
    if (isBusy.value) return
    isBusy.value = true
    try {
      await showArrival(await send())
    } catch (error) {
      refuse(failureText(error, '签到结果未知，请核对名单'))
      void desk.roster.load() // it may be only the answer that was lost
    } finally {
      isBusy.value = false
    }
  }

  function openPanel() {
    outcome.value = undefined
    Object.assign(panel, { isOpen: true, code: '', error: '' })
  }

  async function scan() {
    if (isScanning || isBusy.value) return
    isScanning = true
    const text = await scanCode().catch(() => {
      void toast('当前环境不支持扫码，请用输码核销')
      openPanel()
    })
    isScanning = false
    if (!text) return
    await take(
      () => offlineManageApi.signIn(stationId, text),
      (reason) => (outcome.value = { refusal: reason || '核销失败，请重试' }),
    )
  }

  async function sendCode() {
    const { course } = desk
    if (!course || panel.code.length !== 6) return
    panel.error = ''
    await take(
      () => offlineManageApi.signInByCode(course.id, panel.code),
      (reason) => (panel.error = reason || '核销码无效，请核对'),
    )
  }

  return { outcome, isBusy, panel, openPanel, scan, sendCode }
}
