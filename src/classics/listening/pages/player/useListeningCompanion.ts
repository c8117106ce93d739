import { computed, markRaw, type Ref, reactive, ref, watch } from 'vue'
import { classicsApi } from '@/classics/classicsApi'
import { requireSession } from '@/classics/reader/requireSession'
import type { AiTranslation } from '@/classics/records/aids'
import { useTalk } from '@/content/chat/useTalk'
import { toast } from '@/platform/dialogs'
import type { Audiobook } from './useAudiobook'

function quote(text: string, limit: number): string {
  const characters = [...text]
  return `「${characters.slice(0, limit).join('')}${characters.length > limit ? '…' : ''}」`
}

const describeTranslation = ({ translation, notes, source }: AiTranslation) =>
  [
    `【白话译文】\n${translation || '暂无翻译'}`,
    notes?.length && ['【字词注释】', ...notes.map((note) => `· ${note}`)].join('\n'),
    source && `【出处推测】${source}`,
  ]
    .filter(Boolean)
    .join('\n\n')

/** Questions while listening. Each one pauses the reading, and remembers where it can go on. */
export function useListeningCompanion(
  bookId: string,
  audiobook: Audiobook,
  selected: Readonly<Ref<number | undefined>>,
) {
  const isOpen = ref(false)
  /** The sentence at which a question has paused the reading. */
  const pausedAt = ref<number>()
  /** The sentence whose translation is awaited, in place of an answer. */
  const translating = ref('')

  watch([() => audiobook.isPlaying, () => audiobook.chapter.id], ([isPlaying, id], [, formerId]) => {
    if (isPlaying || id !== formerId) pausedAt.value = undefined
  })

  function pauseForCompanion(): void {
    if (!audiobook.isPlaying) return
    pausedAt.value = audiobook.index
    audiobook.pauseReading()
  }

  const talk = useTalk({
    name: `listening:${bookId}`,
    mayAsk: () => requireSession('登录后即可使用 AI 伴读', audiobook.keepPlace),
    async answer(question, { history }) {
      isOpen.value = true
      pauseForCompanion()
      if (translating.value)
        return describeTranslation(
          await classicsApi.translate(translating.value, audiobook.book.value?.title ?? ''),
        )
      const reply = await classicsApi.companionChat(audiobook.chapter.id, question, history)
      if (!reply?.answer?.trim()) throw new Error('no answer')
      return { content: reply.answer, disclaimer: reply.disclaimer }
    },
    describeFailure({ message }) {
      if (/已用完|会员|登录/.test(message)) return message
      return translating.value ? 'AI 翻译暂不可用，请稍后重试' : 'AI 伴读暂不可用，请稍后重试'
    },
  })

  /** So many sentences from the selected one on, or else from the current one, as they stand on the page. */
  function readAsked(count = 1, sentences = audiobook.shownSentences): string {
    const first = selected.value ?? audiobook.index
    return sentences.slice(first, first + count).join('')
  }

  const quickQuestions = {
    这一句什么意思: () =>
      readAsked() ? talk.ask(`${quote(readAsked(), 120)}这一句是什么意思？`) : toast('本章暂无可提问的句子'),
    本章讲了什么: () => talk.ask('本章主要讲了什么？请用白话概括要点。'),
    白话翻译当前段: () =>
      readAsked(3)
        ? talk.ask(`请把这段原文翻译成白话文：${quote(readAsked(3), 200)}`)
        : toast('本章暂无可翻译的内容'),
  }

  async function translateSelectedSentence(): Promise<void> {
    if (talk.isBusy) return
    translating.value = readAsked(1, audiobook.sentences)
    await talk.ask(`白话翻译这一句：${quote(readAsked(), 200)}`)
    translating.value = ''
  }

  return reactive({
    isOpen,
    talk: markRaw(talk),
    mode: computed(() => (translating.value ? ('translate' as const) : ('interpret' as const))),
    resumeAt: computed(() => (isOpen.value ? undefined : pausedAt.value)),
    quickQuestions,
    translateSelectedSentence,
    explainSelectedSentence: () =>
      talk.ask(`先用一句白话解释这句原文；只有理解这句确实需要时再补背景：${quote(readAsked(), 200)}`),
  })
}

export type ListeningCompanion = ReturnType<typeof useListeningCompanion>
