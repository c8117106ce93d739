import { reactive, ref, watch } from 'vue'
import { classicsApi } from '@/classics/classicsApi'
import { notesLink } from '@/classics/links'
import { useAction } from '@/core/page/useAction'
import { isNotFound, isRefusal } from '@/core/server/apiAnswer'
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
  /** What was sent without an answer coming back: the server may have it. */
  unconfirmed?: string
}

/** Writing on a paragraph. What is being written lies on the device, and comes back with its chapter after a reload. */
export function useNoteEditor(reading: Reading, margins: Margins) {
  const { bookId, chapter, mayUseAids } = reading
  /** The next tap on a paragraph chooses it. */
  const isPicking = ref(false)
  const isOpen = ref(false)
  const draft = ref<NoteDraft>({ id: '', position: 0, originalText: '', text: '' })
  const { busy, run } = useAction()

  const draftKey = () => `draft:classics-note:${chapter.id}`

  watch(
    [isOpen, draft],
    () =>
      isOpen.value && draft.value.text ? writeStorage(draftKey(), draft.value) : removeStorage(draftKey()),
    { deep: true },
  )

  watch(
    () => reading.paragraphs,
    (paragraphs) => {
      const left = readStorage<NoteDraft>(draftKey())
      if (left?.text && paragraphs[left.position]) open(left)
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

  /** Its first note when it has some, else a new one. */
  function annotate(position: number): void {
    if (!mayUseAids()) return
    const [note] = margins.notesByParagraph[position]
    const originalText = note?.originalText || reading.paragraphs[position]
    open({ id: note?.id ?? '', position, originalText, text: note?.noteContent ?? '' })
  }

  /** So that a second try does not leave the note twice. */
  async function findUnconfirmed({ position, unconfirmed }: NoteDraft): Promise<string | undefined> {
    if (!unconfirmed) return
    return (await classicsApi.notes(bookId)).find(
      (note) =>
        note.chapterId === chapter.id && note.position === position && note.noteContent === unconfirmed,
    )?.id
  }

  async function send(note: NoteDraft, content: string): Promise<unknown> {
    const id = note.id || (await findUnconfirmed(note))
    if (!id) return add(note, content)
    return classicsApi.updateNote(id, content).catch((error) => {
      if (!isNotFound(error)) throw error
      note.id = '' // deleted elsewhere meanwhile: these words become a new note
      return add(note, content)
    })
  }

  function add(note: NoteDraft, content: string): Promise<unknown> {
    const { position, originalText } = note
    return classicsApi
      .addNote(bookId, { chapterId: chapter.id, content, position, originalText })
      .catch((error) => {
        if (!isRefusal(error)) note.unconfirmed = content
        throw error
      })
  }

  async function saveNote(): Promise<void> {
    const note = draft.value
    const content = note.text.trim()
    if (!content || !(await run(() => send(note, content), { fallback: '保存失败' }))) return
    removeStorage(draftKey()) // also when the page has gone meanwhile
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
