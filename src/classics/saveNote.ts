import { isRefusal } from '@/core/server/apiAnswer'
import { classicsApi } from './classicsApi'
import type { ReadingNote } from './records/shelf'

/** A note as it is being written. */
export interface NoteDraft {
  /** Empty for a new note. */
  id: string
  position: number
  originalText: string
  text: string
  /** What it said before the person changed it. */
  began: string
  /** What was sent without an answer coming back: the server may have it. */
  unconfirmed?: string
}

/** Of the note that is opened, or of what a first try has left. */
async function findReplaced(
  bookId: string,
  chapterId: string,
  { id, position, began, unconfirmed }: NoteDraft,
): Promise<string | undefined> {
  if (!id && !unconfirmed) return
  const isSame = (note: ReadingNote) =>
    id ? note.id === id : note.chapterId === chapterId && note.position === position
  const known = (await classicsApi.notes(bookId)).filter(isSame)
  return known.find(({ noteContent }) => [began, unconfirmed].includes(noteContent))?.id
}

/**
 * Saves a note's words. When the note was deleted meanwhile or says something else by now, they become a new note, so
 * that neither is lost, and the draft has no `id` any more.
 */
export async function saveNote(bookId: string, chapterId: string, note: NoteDraft): Promise<void> {
  const { position, originalText } = note
  const content = note.text.trim()
  const id = await findReplaced(bookId, chapterId, note)
  if (!id) note.id = ''
  try {
    if (id) await classicsApi.updateNote(id, content)
    else await classicsApi.addNote(bookId, { chapterId, content, position, originalText })
  } catch (error) {
    if (!isRefusal(error)) note.unconfirmed = content
    throw error
  }
}
