import { ref } from 'vue'
import { hasNotes, moveNotes } from './chartNotes'

/**
 * The notes on the chart of a question. The history is the way back to them, so they lie under the id of the record that
 * was kept last, and follow it to the next.
 */
export function useQuestionNotes(makeId: () => string, keepRecord: () => boolean) {
  const notesId = ref('')

  /** Puts the chart into the history. False when there was no room. */
  function keep(): boolean {
    const isKept = keepRecord()
    const id = makeId()
    if (isKept && notesId.value) moveNotes(notesId.value, id)
    if (isKept || !notesId.value) notesId.value = id
    return isKept
  }

  /** Before notes are opened: a reload opens the edited matter, so they must lie under that one. */
  function bringNotes(): void {
    if (notesId.value !== makeId()) keep()
  }

  /** After the matter was edited. */
  function followMatter(): void {
    if (hasNotes(notesId.value)) bringNotes()
  }

  return { notesId, keep, bringNotes, followMatter }
}
