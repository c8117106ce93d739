import { reactive, ref, watch } from 'vue'
import { classicsApi } from '@/classics/classicsApi'
import { notesLink } from '@/classics/links'
import type { ReadingNote } from '@/classics/records/shelf'
import { useAction } from '@/core/page/useAction'
import { isRefusal } from '@/core/server/apiAnswer'
import { toast } from '@/platform/dialogs'
import { readStorage, removeStorage, writeStorage } from '@/platform/storage'
import { type Margins, offerToShow } from './useMargins'
import type { Reading } from './useReading'

interface NoteDraft {
  /** Empty for a new note. */
  id: string
  position: number
  originalText: string
  text: string
  /** What it said before the person changed it. */
  began: string
  /** Its sheet was open when the page was left, and opens again with it. */
  isOpen?: boolean
  /** What was sent without an answer coming back: the server may have it. */
  unconfirmed?: string
}

/**
 * Writing on a paragraph. Words that are not saved lie on the device, and are there when somebody writes on the same
 * paragraph again.
 */
export function useNoteEditor(reading: Reading, margins: Margins) {
  const { bookId, chapter, mayUseAids } = reading
  /** The next tap on a paragraph chooses it. */
  const isPicking = ref(false)
  const isOpen = ref(false)
  const draft = ref<NoteDraft>({ id: '', position: 0, originalText: '', text: '', began: '' })
  const { busy, run } = useAction()

  const draftKey = (position: number) => `draft:classics-note:${chapter.id}-${position}`
  const readDraft = (position: number) => readStorage<NoteDraft>(draftKey(position))

  watch(
    [isOpen, draft],
    () => {
      const { position, text, began } = draft.value
      if (text && text !== began) writeStorage(draftKey(position), { ...draft.value, isOpen: isOpen.value })
      else removeStorage(draftKey(position))
    },
    { deep: true },
  )

  watch(
    () => reading.paragraphs,
    (paragraphs) => {
      const left = paragraphs.map((_, position) => readDraft(position)).find((one) => one?.isOpen)
      if (left) open(left)
    },
  )

  function open(opened: NoteDraft): void {
    draft.value = opened
    isPicking.value = false
    isOpen.value = true
  }

  function startPicking(): void {
    if (!mayUseAids()) return
    if (margins.notes.error) void margins.notes.load()
    isPicking.value = true
    void toast('请点选要做笔记的原句')
  }

  /** What was left unsaved there; else its first note when it has some, or a new one. */
  function annotate(position: number): void {
    if (!mayUseAids()) return
    const [note] = margins.notesByParagraph[position]
    const text = note?.noteContent ?? ''
    const originalText = note?.originalText || reading.shown[position]
    open(readDraft(position) ?? { id: note?.id ?? '', position, originalText, text, began: text })
  }

  /**
   * The note that these words replace: the one that was opened, or what a first try has left. One that was deleted or
   * says something else by now is none: the words become a new note, so that neither is lost.
   */
  async function findReplaced({ id, position, began, unconfirmed }: NoteDraft): Promise<string | undefined> {
    if (!id && !unconfirmed) return
    const isSame = (note: ReadingNote) =>
      id ? note.id === id : note.chapterId === chapter.id && note.position === position
    const known = (await classicsApi.notes(bookId)).filter(isSame)
    return known.find(({ noteContent }) => [began, unconfirmed].includes(noteContent))?.id
  }

  async function send(note: NoteDraft, content: string): Promise<void> {
    const { position, originalText } = note
    const id = await findReplaced(note)
    if (!id) note.id = ''
    try {
      if (id) await classicsApi.updateNote(id, content)
      else await classicsApi.addNote(bookId, { chapterId: chapter.id, content, position, originalText })
    } catch (error) {
      if (!isRefusal(error)) note.unconfirmed = content
      throw error
    }
  }

  async function saveNote(): Promise<void> {
    const note = draft.value
    const content = note.text.trim()
    if (!content || !(await run(() => send(note, content), { fallback: '保存失败' }))) return
    note.began = note.text
    removeStorage(draftKey(note.position)) // also when the page has gone meanwhile
    isOpen.value = false
    void margins.notes.load()
    reading.jumpTo({ chapterId: chapter.id, position: note.position })
    await offerToShow(notesLink, {
      title: note.id ? '批注已更新' : '批注已保存',
      message: '原句旁已留下批注标记，可随时点开查看；也可在「我的笔记」中精准回到这里。',
      confirmText: '查看笔记',
    })
  }

  return reactive({ isPicking, isOpen, draft, busy, startPicking, annotate, saveNote })
}
