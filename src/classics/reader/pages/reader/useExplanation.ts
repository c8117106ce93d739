import { reactive, ref, watch } from 'vue'
import { classicsApi } from '@/classics/classicsApi'
import { companionLink } from '@/classics/links'
import type { AiTranslation, ChapterSegment, PunctuationResult } from '@/classics/records/aids'
import { navigate } from '@/core/navigation/navigation'
import { useAction } from '@/core/page/useAction'
import { path } from '@/core/server/path'
import { useAnswer } from './useAnswer'
import type { Reading } from './useReading'

/** What the AI says of one paragraph, or of words that were selected. It stays when its sheet is closed. */
export function useExplanation(reading: Reading) {
  const { chapter, mayUseAids } = reading
  const isOpen = ref(false)
  const text = ref('')
  /** None for a selection. */
  const position = ref<number>()
  const sense = useAnswer<AiTranslation>('AI 解读失败，请稍后重试')
  const punctuation = useAnswer<PunctuationResult>('自动断句暂不可用，请稍后重试')
  const { run } = useAction()
  let known: { chapterId: string; segments: ChapterSegment[] } | undefined

  const describePlace = () => `${reading.title} · ${chapter.title}`

  function interpretText(wanted: string, at?: number): void {
    if (!mayUseAids()) return
    isOpen.value = true
    position.value = at
    if (wanted === text.value && (sense.value || sense.since)) return
    text.value = wanted
    punctuation.clear()
    void sense.ask(async () => {
      const answer = await classicsApi.translate(wanted, describePlace())
      if (!answer?.translation?.trim()) throw new Error('解读未返回内容，请稍后重试。')
      return { ...answer, notes: Array.isArray(answer.notes) ? answer.notes : [] }
    })
  }

  /** The server's segment is used only when it is the very text on the screen. */
  async function matchSegment(otherwise: string): Promise<ChapterSegment> {
    const [chapterId, at, own] = [chapter.id, position.value, text.value]
    if (known?.chapterId !== chapterId)
      known = { chapterId, segments: (await classicsApi.chapterSegments(chapterId)) ?? [] }
    const segment = known.segments.find(({ sortOrder, content }) => sortOrder === at && content === own)
    if (!segment) throw new Error(otherwise)
    return segment
  }

  function punctuateSelected(): void {
    if (!mayUseAids()) return
    void punctuation.ask(async () =>
      classicsApi.punctuateSegment((await matchSegment('本章段落正在更新，暂不能断句')).id),
    )
  }

  const openVoiceExplain = () =>
    run(
      async () => {
        const { id } = await matchSegment('本章段落正在更新，请稍后再试')
        if (!isOpen.value) return
        const fallback = companionLink(chapter.id, reading.title, chapter.title)
        navigate(
          path`/pkg-agent/agent/yunzhu-voice?scene=classic_companion&contextId=${id}&intent=explain&fallback=${fallback}`,
        )
      },
      { fallback: '暂时无法进入语音讲讲' },
    )

  watch(
    () => chapter.text,
    () => {
      isOpen.value = false
      text.value = ''
      sense.clear()
      punctuation.clear()
    },
  )

  return reactive({
    isOpen,
    text,
    position,
    sense,
    punctuation,
    describePlace,
    interpretText,
    punctuateSelected,
    openVoiceExplain,
  })
}

export type Explanation = ReturnType<typeof useExplanation>
