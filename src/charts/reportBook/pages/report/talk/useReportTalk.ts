import { computed, reactive, ref, watch } from 'vue'
import {
  type ChartReport,
  isInterpretive,
  type ReportAnswer,
  type ReportDialogue,
} from '@/charts/reports/chartReport'
import { chartReportApi } from '@/charts/reports/chartReportApi'
import type { TalkMessage } from '@/content/chat/talkMessage'
import { type Turn, useTalk } from '@/content/chat/useTalk'
import { navigate } from '@/core/navigation/navigation'
import { useAction } from '@/core/page/useAction'
import { failureText } from '@/core/server/apiAnswer'
import { toQuery } from '@/core/server/path'
import { analytics } from '@/core/shell/analytics'
import { confirm } from '@/platform/dialogs'

export interface ReportMessage extends TalkMessage {
  answer?: ReportAnswer
}

export type ReportDialogueState = ReturnType<typeof useReportTalk>

/** The talk about the report that is shown. It belongs to one version of it, and begins anew with the next. */
export function useReportTalk(getReport: () => ChartReport | undefined) {
  const isOpen = ref(false)
  const sectionId = ref<string>()
  /** What the server remembers, and what has been discussed since. */
  const record = ref<ReportDialogue>()
  let loading: Promise<void> | undefined

  const version = computed(() => {
    const report = getReport()
    return report && `${report.id}:${report.content.metadata.generatedAt}`
  })
  const chapters = computed(() => getReport()?.content.sections.filter(isInterpretive) ?? [])
  const chapterTitle = computed(() => chapters.value.find(({ id }) => id === sectionId.value)?.title)

  const talk = useTalk<ReportMessage>({
    name: () => `report:${getReport()?.id ?? ''}`,
    isRemembered: true,
    mayAsk: () => Boolean(getReport()),
    answer,
    describeFailure(error) {
      analytics.custom('paipan_report_ask_failure', { hasSection: Boolean(sectionId.value) })
      return failureText(error, '云竹暂时没能回答，请稍后再问')
    },
  })

  function forget() {
    talk.restart()
    record.value = undefined
    loading = undefined
  }

  watch(version, (shown) => {
    forget()
    if (!shown) isOpen.value = false
    else if (isOpen.value) loading = load()
  })

  async function load(): Promise<void> {
    const asked = version.value
    const dialogue = await chartReportApi.dialogue(getReport()!.id).catch(() => undefined)
    if (asked !== version.value) return
    if (!dialogue) {
      loading = undefined // it is asked for again when the sheet next opens
      return
    }
    record.value = dialogue
    const said = dialogue.turns.map(({ role, content }) => ({ isSelf: role === 'user', content }))
    if (!talk.isBusy) return talk.restart(said)
    // A question that was put meanwhile waits for this, and stays at the end.
    talk.messages = talk.messages.slice(-2)
    const [waiting] = talk.messages
    for (const message of said) talk.add(message, waiting)
  }

  async function answer(question: string, turn: Turn<ReportMessage>) {
    analytics.custom('paipan_report_ask_start', { hasSection: Boolean(sectionId.value) })
    await loading
    if (!turn.isCurrent()) return
    const answer = await chartReportApi.ask(getReport()!.id, { question, sectionId: sectionId.value })
    if (!turn.isCurrent()) return
    analytics.custom('paipan_report_ask_success', { hasSection: Boolean(answer.sectionId) })
    if (answer.sectionId) noteDiscussed(answer.sectionId)
    return { content: answer.answer, answer }
  }

  function noteDiscussed(discussedId: string) {
    sectionId.value = discussedId
    const dialogue = record.value
    if (!dialogue || dialogue.discussedSectionIds.includes(discussedId)) return
    dialogue.discussedSectionIds.push(discussedId)
    const next = chapters.value.find(({ id }) => !dialogue.discussedSectionIds.includes(id))
    dialogue.nextSectionId = next?.id ?? null
    dialogue.nextSectionTitle = next?.title ?? null
  }

  async function open(section?: string, question?: string): Promise<void> {
    sectionId.value = section
    isOpen.value = true
    if (!talk.isBusy) loading ??= load()
    if (question) await talk.ask(question)
  }

  function askNext() {
    const { nextSectionId, nextSectionTitle } = record.value ?? {}
    if (nextSectionId) void open(nextSectionId, `接着讲讲「${nextSectionTitle}」这一节`)
  }

  const { run } = useAction()
  async function clear(): Promise<void> {
    const { id } = getReport()!
    if (
      !(await confirm({
        title: '清空问答记录',
        message: '清空后云竹不再记得这份报告里聊过的内容，确定清空？',
      }))
    )
      return
    await run(() => chartReportApi.clearDialogue(id).then(forget), { done: '已清空', fallback: '清空失败' })
  }

  function openVoice() {
    const query = toQuery({
      scene: 'report_dialogue',
      contextId: getReport()?.id,
      sectionId: sectionId.value,
    })
    navigate(`/pkg-agent/agent/yunzhu-voice?${query}`)
  }

  return reactive({ talk, isOpen, record, chapterTitle, open, askNext, clear, openVoice })
}
