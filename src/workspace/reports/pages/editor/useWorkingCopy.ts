import { computed, ref, watch } from 'vue'
import { usePageContent } from '@/core/page/usePageContent'
import { useTicket } from '@/core/page/useTicket'
import { onPageHide, onPageShow } from '@/platform/pageStack/hooks'
import { readStorage, removeStorage, writeStorage } from '@/platform/storage'
import { practitionerApi } from '@/workspace/practitioner/practitionerApi'
import type { PractitionerReport, ReportChapter } from '@/workspace/reports/report'
import { reportApi } from '@/workspace/reports/reportApi'

/** With the version that they were made on, so that saving them still meets what another device has done meanwhile. */
type Edits = Pick<PractitionerReport, 'title' | 'chapters' | 'updatedAt'>

export type Task = 'saving' | 'drafting' | 'rewriting' | 'delivering' | 'revoking' | 'binding'

export type WorkingCopy = ReturnType<typeof useWorkingCopy>

const textOf = ({ title, chapters }: Edits) => JSON.stringify([title, chapters.map(({ body }) => body)])

/** The report in the editor. What is not saved yet stays on the device, and comes back after a reload or a new sign-in. */
export function useWorkingCopy(id: string) {
  const editsKey = `draft:workspace-report:${id}`
  /** The text of each save since the last one that succeeded. Any of them may have arrived. */
  const sentKey = `${editsKey}:sent`
  const report = ref<PractitionerReport>()
  const isPro = ref(false)
  const isDirty = ref(false)
  /** One at a time. */
  const task = ref<Task>()
  const isLocked = computed(() => Boolean(report.value?.shareToken))

  const fetchBoth = () =>
    [reportApi.getPractitionerReport(id), practitionerApi.getPractitionerProStatus()] as const
  const content = usePageContent(() => Promise.all(fetchBoth()), undefined, {
    id,
    needsAccount: true,
    orGuest: true,
    once: true,
  })

  function open(loaded?: PractitionerReport) {
    const edits = readStorage<Edits>(editsKey)
    isDirty.value = Boolean(
      loaded && !loaded.shareToken && edits?.chapters && textOf(edits) !== textOf(loaded),
    )
    report.value = loaded && isDirty.value ? { ...loaded, ...edits } : loaded
  }

  watch(
    () => content.value,
    (loaded) => {
      open(loaded?.[0])
      isPro.value = Boolean(loaded?.[1].isPro)
    },
    { flush: 'sync' },
  )

  const takeTicket = useTicket()
  onPageHide(takeTicket)
  // Coming back, as from buying the membership. Nothing that was written or done here meanwhile is replaced.
  onPageShow(async () => {
    const shown = report.value
    if (!shown) return
    const isValid = takeTicket()
    const [fresh, pro] = await Promise.allSettled(fetchBoth())
    if (!isValid()) return
    if (pro.status === 'fulfilled') isPro.value = pro.value.isPro
    if (fresh.status === 'fulfilled' && report.value === shown && !isDirty.value && !task.value)
      open(fresh.value)
  })

  function keepEdits() {
    if (!report.value) return
    const { title, chapters, updatedAt } = report.value
    isDirty.value = true
    writeStorage(editsKey, { title, chapters, updatedAt } satisfies Edits)
  }

  function dropEdits() {
    isDirty.value = false
    removeStorage(editsKey)
    removeStorage(sentKey)
  }

  /** A save whose answer was lost has made a new version. That is this device's own, and no conflict. */
  async function saveOverOwn(edited: PractitionerReport): Promise<PractitionerReport> {
    const sent = readStorage<string[]>(sentKey) ?? []
    const held = sent.length ? await reportApi.getPractitionerReport(id) : undefined
    const { updatedAt } = held && sent.includes(textOf(held)) ? held : edited
    writeStorage(sentKey, [...new Set([...sent, textOf(edited)])])
    return reportApi.saveReport({ ...edited, updatedAt })
  }

  return {
    id,
    content,
    report,
    isPro,
    isDirty,
    isLocked,
    task,
    dropEdits,
    saveOverOwn,

    setTitle(title: string) {
      if (report.value) report.value.title = title
      keepEdits()
    },

    setBody(chapter: ReportChapter, body: string, ai = false) {
      Object.assign(chapter, { body, ai })
      keepEdits()
    },

    /** The server's text takes the place of what is here. */
    adopt(saved: PractitionerReport) {
      dropEdits()
      report.value = saved
    },

    /** The text stays, its standing changes. */
    amend(fields: Partial<PractitionerReport>) {
      report.value &&= { ...report.value, ...fields }
    },

    reload() {
      dropEdits()
      content.value = undefined
      return content.load()
    },
  }
}
