import { reactive, ref, watch } from 'vue'
import { notesLink } from '@/classics/links'
import { type NoteDraft, saveNote } from '@/classics/saveNote'
import { useAction } from '@/core/page/useAction'
import { toast } from '@/platform/dialogs'
import { readStorage, removeStorage, writeStorage } from '@/platform/storage'
import { type Margins, offerToShow } from './useMargins'
import type { Reading } from './useReading'

interface StoredNote extends NoteDraft {
  /** Its sheet was open when the page was left, and opens again with it. */
  isOpen?: boolean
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
  const readDraft = (position: number) => readStorage<StoredNote>(draftKey(position))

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

  async function save(): Promise<void> {
    const note = draft.value
    if (!note.text.trim()) return
    if (!(await run(() => saveNote(bookId, chapter.id, note), { fallback: '保存失败' }))) return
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

  return reactive({ isPicking, isOpen, draft, busy, startPicking, annotate, saveNote: save })
}
