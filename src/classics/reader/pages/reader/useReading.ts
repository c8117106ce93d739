import { computed, reactive, watch } from 'vue'
import { readerLink } from '@/classics/links'
import { fetchPlace, fetchReadableBook, percentThrough, savePlace } from '@/classics/reader/readableBook'
import { requireSession } from '@/classics/reader/requireSession'
import { splitChapterText } from '@/classics/reader/splitChapterText'
import { useChapter } from '@/classics/reader/useChapter'
import { useSimplified } from '@/classics/reader/useSimplified'
import { useAmendAddress } from '@/core/navigation/navigation'
import { usePageContent } from '@/core/page/usePageContent'
import { getAccountRevision } from '@/core/session/session'
import { toast } from '@/platform/dialogs'
import {
  onPageHide,
  onPageShow,
  onPageUnload,
  usePageQuery,
  useScrollToTop,
} from '@/platform/pageStack/hooks'
import { readStorage, writeStorage } from '@/platform/storage'

/** The paragraph at which the reading has last stopped in a book. Only this device knows it. */
interface ReadPlace {
  chapterId: string
  position: number
}

/** The book that the address names, the chapter at which it lies open, and the person's place in it. */
export function useReading(
  isSimplified: () => boolean,
  scrollToParagraph: (position: number) => void,
  findFirstInSight: () => number,
) {
  const query = usePageQuery()
  const bookId = query.bookId || query.id || ''
  const readKey = `classics_read:${bookId}`
  const amendAddress = useAmendAddress()
  const scrollToTop = useScrollToTop()
  const { loadSimplifiedOverlay, displayParagraph } = useSimplified()

  /** By the address, or by the person since. Without one the book opens where they stopped. */
  let chosenId = query.chapterId
  let isResuming = query.resume === '1' || !chosenId
  /** Where to go as soon as the chapter is there. */
  let pendingPosition = readPosition(query.pos)
  /** The account whose place the open chapter is; none while it only stands in for a chapter that is not known. */
  let readBy: number | undefined
  let savedId = ''

  async function loadBook() {
    const [book, place] = await Promise.all([
      fetchReadableBook(bookId, '本书暂无可阅读章节'),
      chosenId ? { chapterId: chosenId } : fetchPlace(bookId),
    ])
    const found = book.chapters.findIndex(({ id }) => id === place?.chapterId)
    const left = readStorage<ReadPlace>(readKey)
    return {
      ...book,
      start: Math.max(found, 0),
      position: left?.chapterId === place?.chapterId ? left?.position : undefined,
      isGuessed: chosenId ? found < 0 : !place,
    }
  }

  const book = usePageContent(loadBook, undefined, { id: bookId, once: true })
  const chapters = computed(() => book.value?.chapters ?? [])
  const chapter = useChapter(() => chapters.value)
  const paragraphs = computed(() => splitChapterText(chapter.text))
  const simplified = computed(() => paragraphs.value.map(displayParagraph))
  const shown = computed(() => (isSimplified() ? simplified.value : paragraphs.value))
  const percent = computed(() => percentThrough(chapter.index, chapters.value.length))

  /** A paragraph's words as they stand on the page, whichever script they come in. */
  const quote = (words: string, position = -1): string =>
    [paragraphs, simplified].some(({ value }) => value[position] === words) ? shown.value[position] : words

  /** Once for each opened chapter: by the time the page is left, the person may have gone on elsewhere. */
  async function saveReadingProgress(): Promise<void> {
    const { id } = chapter
    if (id === savedId || readBy !== getAccountRevision() || chapter.isLoading || chapter.error) return
    savedId = id
    if (!(await savePlace(bookId, id, percent.value)) && id === savedId) savedId = ''
  }

  /** A page that was covered before it closes cannot be measured any more. */
  let isLeft = false
  onPageShow(() => (isLeft = false))
  function leave(): void {
    if (!isLeft && readBy === getAccountRevision() && paragraphs.value.length)
      writeStorage(readKey, { chapterId: chapter.id, position: findFirstInSight() } satisfies ReadPlace)
    isLeft = true
    void saveReadingProgress()
  }
  onPageHide(leave)
  onPageUnload(leave)

  async function loadChapter(index = chapter.index): Promise<void> {
    savedId = ''
    if (!(await chapter.open(index, loadSimplifiedOverlay(chapters.value[index].id)))) return
    void saveReadingProgress()
    if (pendingPosition !== undefined) scrollToParagraph(pendingPosition)
    pendingPosition = undefined
  }

  watch(
    () => book.value,
    (opened) => {
      if (!opened) return
      readBy = opened.isGuessed ? undefined : getAccountRevision()
      if (isResuming && opened.start > 0) void toast('已定位到上次读到的章节')
      if (!chosenId && opened.start > 0) pendingPosition = undefined // it lay in the first chapter
      if (isResuming) pendingPosition ??= opened.position || undefined
      isResuming = false
      void loadChapter(opened.start)
    },
  )

  function turnTo(index: number, position?: number): void {
    chosenId = chapters.value[index].id
    readBy = getAccountRevision()
    pendingPosition = position
    amendAddress(readerLink(bookId, chosenId))
    scrollToTop()
    void loadChapter(index)
  }

  /** Goes to a bookmark or a note. */
  function jumpTo({ chapterId, position }: { chapterId: string; position?: number }): void {
    const index = chapters.value.findIndex(({ id }) => id === chapterId)
    if (index < 0) void toast('未找到对应章节')
    else if (index !== chapter.index || !paragraphs.value.length) turnTo(index, position)
    else if (position !== undefined) scrollToParagraph(position)
  }

  /** Anybody may read. For all else a visitor is asked to sign in, and then comes back to the same paragraph. */
  const mayUseAids = () =>
    requireSession('登录后即可使用 AI 解读、书签、笔记等功能', () =>
      amendAddress(readerLink(bookId, chosenId, findFirstInSight() || undefined)),
    )

  return reactive({
    bookId,
    book,
    title: computed(() => book.value?.title ?? ''),
    chapters,
    chapter,
    paragraphs,
    /** The paragraphs in the characters that the person reads in. */
    shown,
    quote,
    percent,
    loadChapter,
    turnTo,
    jumpTo,
    mayUseAids,
  })
}

export type Reading = ReturnType<typeof useReading>

function readPosition(asked?: string): number | undefined {
  const position = Number(asked)
  return Number.isFinite(position) && position >= 0 ? Math.round(position) : undefined
}
