import type { WallClock } from '@/charts/calendar/wallClock'
import { isRecord } from '@/core/server/isRecord'
import { readStorage, removeStorage, storage, writeStorage } from '@/platform/storage'

export interface KeyEvent {
  /** From 1 upwards. */
  id: number
  /** As typed: "2024", "2024-06", "2024-06-15" or free words. */
  date: string
  content: string
}

export interface BaziNotesRecord {
  notes: Record<string, string>
  events: KeyEvent[]
  savedAt: number
}

const keyOf = (chartId: string) => `vexo:bazi-notes:${chartId}`

/** Where notes are kept that have been typed, but not saved. */
const draftKeyOf = (chartId: string) => `draft:chart-notes:${chartId}`

/** What a chart is called that has no record on the server. */
export const makeLocalChartId = ({
  gender,
  year,
  month,
  day,
  hour,
  minute,
}: WallClock & { gender: string }) => `local-${[gender, year, month, day, hour, minute].join('-')}`

export const readNotes = (chartId: string) => toNotes(readStorage(keyOf(chartId)))

export const hasNotes = (chartId: string) => Boolean(readStorage(keyOf(chartId)))

/** Leaves out what cannot be read. */
function toNotes(stored: unknown): Pick<BaziNotesRecord, 'notes' | 'events'> {
  const { notes, events } = Object(stored) as Partial<BaziNotesRecord>
  const isEvent = (event: unknown) =>
    isRecord(event) &&
    typeof event.id === 'number' &&
    typeof event.date === 'string' &&
    typeof event.content === 'string'
  return {
    notes: isRecord(notes) ? { ...notes } : {},
    events: Array.isArray(events) ? events.filter(isEvent).map((event) => ({ ...event })) : [],
  }
}

/** Throws when the storage is full. */
export const writeNotes = (chartId: string, notes: Record<string, string>, events: KeyEvent[]): void =>
  storage.set(keyOf(chartId), { notes, events, savedAt: Date.now() } satisfies BaziNotesRecord)

export interface NotesDraft extends Pick<BaziNotesRecord, 'notes' | 'events'> {
  /** The text of an event that has not been added yet. */
  event: string
}

export function readNotesDraft(chartId: string): NotesDraft | undefined {
  const draft = readStorage<{ event?: unknown }>(draftKeyOf(chartId))
  return draft ? { ...toNotes(draft), event: String(draft.event ?? '') } : undefined
}

export function keepNotesDraft(chartId: string, draft: NotesDraft | undefined): void {
  if (draft) writeStorage(draftKeyOf(chartId), draft)
  else removeStorage(draftKeyOf(chartId))
}

/** Two sets of notes on one chart, written with and without an account: no word of either is dropped. */
export function joinNotes(older: unknown, newer: unknown): BaziNotesRecord {
  const { notes, events } = toNotes(older)
  const added = toNotes(newer)
  for (const [item, text] of Object.entries(added.notes))
    notes[item] = joinTexts(notes[item] ?? '', String(text))
  for (const { date, content } of added.events) {
    if (events.some((event) => event.date === date && event.content === content)) continue
    events.push({ id: Math.max(0, ...events.map(({ id }) => id)) + 1, date, content })
  }
  return { notes, events: sortEvents(events), savedAt: Date.now() }
}

/** On one line, since some notes have no more. */
function joinTexts(first: string, second: string): string {
  if (first.includes(second)) return first
  return second.includes(first) ? second : `${first}；${second}`
}

/** Notes follow their chart when it gets another id, and join those that are already there. */
export function moveNotes(from: string, to: string): void {
  const notes = readStorage(keyOf(from))
  const draft = readNotesDraft(from)
  if (from === to) return
  if (draft) {
    keepNotesDraft(to, draft)
    keepNotesDraft(from, undefined)
  }
  if (!notes) return
  const there = readStorage(keyOf(to))
  try {
    storage.setVerified(keyOf(to), there ? joinNotes(there, notes) : notes)
    removeStorage(keyOf(from))
  } catch {} // they are found again next time
}

/** "2024年", "2024年06月", "2024年06月15日"; other words stay as they are. */
export function formatEventDate(date: string): string {
  if (date.length === 4) return `${date}年`
  if (date.length === 7) return `${date.replace('-', '年')}月`
  return date.replace(/^(\d{4})-(\d{2})-(\d{2})$/, '$1年$2月$3日')
}

export const sortEvents = (events: KeyEvent[]) =>
  [...events].sort((a, b) => (a.date < b.date ? -1 : Number(a.date > b.date)))
