import { computed, reactive, ref, watch } from 'vue'
import { playerLink } from '@/classics/links'
import { fetchPlace, fetchReadableBook, percentThrough, savePlace } from '@/classics/reader/readableBook'
import { loadReaderPrefs } from '@/classics/reader/readerPrefs'
import { useChapter } from '@/classics/reader/useChapter'
import { useSimplified } from '@/classics/reader/useSimplified'
import { useAmendAddress } from '@/core/navigation/navigation'
import { usePageContent } from '@/core/page/usePageContent'
import { path } from '@/core/server/path'
import { usePageQuery } from '@/platform/pageStack/hooks'
import { readStorage, removeStorage, writeStorage } from '@/platform/storage'
import { splitSpeechSentences } from './splitSpeechSentences'
import { useVoice } from './useVoice'

/** The sentence at which the listening has last stopped in a book. Only this device knows it. */
interface HeardPlace {
  chapterId: string
  sentence: number
}

/** How a chapter is opened. */
interface Opening {
  sentence?: number
  /** The person's place could not be read or lies elsewhere, and must not be overwritten. */
  isGuessed?: boolean
}

/** A book that is read aloud, sentence after sentence and chapter after chapter. */
export function useAudiobook(bookId: string) {
  const query = usePageQuery()
  const amendAddress = useAmendAddress()
  const heardKey = `classics_heard:${bookId}`

  async function loadAudiobook() {
    const [book, place] = await Promise.all([
      fetchReadableBook(bookId, '本书暂无可朗读章节'),
      fetchPlace(bookId),
    ])
    const kept = book.chapters.findIndex(({ id }) => id === query.chapterId)
    if (kept >= 0)
      return { ...book, start: kept, opening: { sentence: Number(query.sentence) || 0, isGuessed: true } }
    const heard = readStorage<HeardPlace>(heardKey)
    const found = book.chapters.findIndex(({ id }) => id === (place?.chapterId ?? heard?.chapterId))
    const start = Math.max(found, 0)
    const sentence = heard?.chapterId === book.chapters[start].id ? heard.sentence : 0
    return { ...book, start, opening: { sentence, isGuessed: !place } }
  }

  const book = usePageContent(loadAudiobook, undefined, { id: bookId, once: true })
  const chapter = useChapter(() => book.value?.chapters ?? [])
  const sentences = computed(() => splitSpeechSentences(chapter.text))
  const { loadSimplifiedOverlay, displayText } = useSimplified()
  const isSimplified = loadReaderPrefs().scriptMode === 'simplified'
  /** The sentences in the characters that the person reads in. What is spoken is the chapter's own. */
  const shownSentences = computed(() => splitSpeechSentences(displayText(chapter.text)))
  const index = ref(0)
  const speed = ref(1)
  /** The listener wants sound, also while a chapter or a sentence is still being fetched. */
  const isPlaying = ref(false)
  const hasGivenUp = ref(false)
  let lastOpening: Opening = {}

  /** Of the chapter. */
  const percent = computed(() => percentThrough(index.value, sentences.value.length))

  const voice = useVoice({
    onSpoken() {
      if (index.value < sentences.value.length - 1) jumpToSentence(index.value + 1)
      else if (chapter.hasNext) void loadPlayerChapter(chapter.index + 1)
      else endReading()
    },
    onGiveUp() {
      pauseReading()
      hasGivenUp.value = true
    },
    onInterrupted: pauseReading,
  })

  function speakCurrentSentence(): void {
    if (!isPlaying.value || chapter.isLoading) return
    const sentence = sentences.value[index.value]
    if (sentence) void voice.speak(sentence, speed.value)
    else pauseReading()
  }

  function moveTo(target: number): void {
    index.value = Math.max(0, Math.min(target, sentences.value.length - 1))
    writeStorage(heardKey, { chapterId: chapter.id, sentence: index.value } satisfies HeardPlace)
  }

  function jumpToSentence(target: number): void {
    moveTo(target)
    speakCurrentSentence()
  }

  /** Call it within the tap: browsers let a sound begin only then. */
  function startReading(from = index.value): void {
    voice.unlock()
    hasGivenUp.value = false
    isPlaying.value = true
    jumpToSentence(from)
  }

  function pauseReading(): void {
    isPlaying.value = false
    voice.hush()
  }

  /** Whoever listens to the last chapter again hears it from its beginning. */
  function endReading(): void {
    pauseReading()
    removeStorage(heardKey)
  }

  /** The reading goes on there if it is running. */
  async function loadPlayerChapter(wanted: number, opening: Opening = {}): Promise<void> {
    voice.hush()
    hasGivenUp.value = false
    index.value = 0
    lastOpening = opening
    const overlay = isSimplified ? loadSimplifiedOverlay(book.value?.chapters[wanted]?.id ?? '') : undefined
    if (!(await chapter.open(wanted, overlay))) {
      if (chapter.error) pauseReading()
      return
    }
    jumpToSentence(opening.sentence ?? 0)
    if (sentences.value.length && !opening.isGuessed)
      void savePlace(bookId, chapter.id, percentThrough(chapter.index, book.value?.chapters.length ?? 0))
  }

  function playChapter(wanted: number): void {
    void loadPlayerChapter(wanted)
    startReading()
  }

  function cycleSpeed(): void {
    speed.value = speed.value === 2 ? 0.75 : speed.value + 0.25
    speakCurrentSentence()
  }

  /** A visitor has no saved place: while they sign in, it lies in the address. */
  function keepPlace(): void {
    amendAddress(playerLink(bookId) + path`&chapterId=${chapter.id}&sentence=${index.value}`)
  }

  watch(
    () => book.value,
    (opened) => {
      pauseReading()
      if (!opened) return
      if (query.chapterId) amendAddress(playerLink(bookId)) // from now on the saved place holds
      void loadPlayerChapter(opened.start, opened.opening)
    },
  )

  return reactive({
    book,
    chapter,
    sentences,
    shownSentences,
    index,
    percent,
    speed,
    isPlaying,
    isSounding: voice.isSounding,
    hasGivenUp,
    startReading,
    pauseReading,
    togglePlayback: () => (isPlaying.value ? pauseReading() : startReading()),
    jumpToSentence,
    cycleSpeed,
    playChapter,
    keepPlace,
    nextChapter: () => loadPlayerChapter(chapter.index + 1),
    retryChapter: () => loadPlayerChapter(chapter.index, lastOpening),
  })
}

export type Audiobook = ReturnType<typeof useAudiobook>
