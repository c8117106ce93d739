import { computed, reactive, ref } from 'vue'
import { fetchOwnCourses, useStationContent } from '@/business/offline/manage/desk'
import { offlineManageApi } from '@/business/offline/offlineManageApi'
import { formatDate } from '@/core/format'
import { useAction } from '@/core/page/useAction'
import { usePageContent } from '@/core/page/usePageContent'
import { copyText } from '@/platform/clipboard'
import { alert, toast } from '@/platform/dialogs'
import { usePageQuery } from '@/platform/pageStack/hooks'
import { countArrivals, type Roster, writeRosterCsv } from './roster'

const nobodyToExport = '当前没有可导出的学员'

/** The station's courses, the one that the desk works on, and who has registered for it. */
export function useRoster() {
  const courses = useStationContent(fetchOwnCourses, { once: true })
  const chosenId = ref(usePageQuery().courseId)
  const course = computed(() => {
    const all = courses.value ?? []
    if (chosenId.value) return all.find(({ id }) => id === chosenId.value)
    return all.find(({ startTime }) => formatDate(startTime) === formatDate(Date.now())) ?? all.at(0)
  })

  const roster = usePageContent<Roster, Roster>(
    async () => (course.value ? offlineManageApi.getRegistrations(course.value.id) : []),
    [],
    { filters: () => course.value?.id, keepOnFailure: true },
  )
  const exporting = useAction()

  async function copyRoster() {
    const exported = course.value
    if (!exported || !roster.value.length) return void toast(nobodyToExport)
    const fresh = offlineManageApi.getRegistrations(exported.id)
    const csv = fresh.then((entries) => {
      if (course.value?.id !== exported.id) throw new Error('场次已切换，请重新导出')
      roster.value = entries
      if (!entries.length) throw new Error(nobodyToExport)
      return writeRosterCsv(exported, entries)
    })
    // The clipboard is asked within the tap, before the roster is there.
    const [isCopied] = await Promise.all([
      copyText(csv).then(
        () => true,
        () => false,
      ),
      csv,
    ])
    if (!isCopied) throw new Error('复制失败')
    void alert({
      title: '名单已复制',
      message: `共 ${(await fresh).length} 人。当前设备不支持直接下载文件，请粘贴到表格应用后保存。`,
    })
  }

  return reactive({
    courses,
    chosenId,
    course,
    roster,
    arrivals: computed(() => countArrivals(roster.value)),
    isExporting: exporting.busy,
    exportRoster: () => exporting.run(copyRoster, { fallback: '导出失败，请重试' }),
  })
}
