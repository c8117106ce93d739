import { describePerson } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import type { Target } from '@server/base/notify'

/** One thing of any kind, as feeds, search and personal lists show it. */
export interface CatalogueEntry {
  id: string
  /** Of its kind, such as "article". */
  type: string
  title: string
  subtitle?: string
  cover?: string
  author?: { id: string; name: string; avatar: string }
  metric?: { kind: string; value: number | string }
  payload?: Record<string, unknown>
  reason?: string
  /** How many people came: what the hot channel sorts by. */
  heat: number
}

type Description = Omit<CatalogueEntry, 'id' | 'type' | 'author' | 'heat'> & {
  authorId?: string
  heat?: number
}

/** A kind of thing that can be found, liked, collected and commented on. Its records stay with their area. */
export interface CatalogueKind<T extends { id: string }> {
  /** What people call it, such as "文章". */
  name: string
  /** What else the app sends as its `targetType`, besides the type in capitals. */
  otherTypes?: string[]
  /** In the order of the feeds. */
  records(): T[]
  describe(record: T, place: number): Description
  /** Whether feeds and search show it: no drafts, nothing that waits for review. All of them when left out. */
  isPublic?(record: T): boolean
  /** Throws a refusal for who may not read it, and so not like it or see its comments. */
  admit?(record: T, userId: string | undefined): void
  /** False when its author has closed the comments. */
  takesComments?(record: T): boolean
  /** Throws a refusal for a reader who may not comment just now. */
  admitComment?(record: T, userId: string): void
  /** Is told after each complaint how many people are complaining of it now. */
  noteReports?(record: T, reporters: number): void
  /** True while its author reads the comments as they come, and so needs no notification of each. */
  isAttended?(record: T): boolean
  /** The paragraphs that a search reads besides title and subtitle: only what everybody may read. */
  readText?(record: T): string[]
  /** For what has no page of its own: where a notification about it leads. */
  liesIn?(record: T): Target
}

const kinds = new Map<string, CatalogueKind<{ id: string }>>()

/** An area that has things to show says so here. `type` is in small letters. */
export function addCatalogueKind<T extends { id: string }>(type: string, kind: CatalogueKind<T>): void {
  kinds.set(type, kind)
}

/** The one name of a thing, whichever of its kind's names a page has used. */
export function toTarget(anyType: string, targetId: string): Target {
  const asked = anyType.toUpperCase()
  const [type = asked] = [...kinds].find(([, { otherTypes }]) => otherTypes?.includes(asked)) ?? []
  return { targetType: type.toUpperCase(), targetId }
}

export const isSameTarget = (one: Target, other: Target) =>
  one.targetId === other.targetId && one.targetType === other.targetType

/** A record with its kind, and so with all that can be asked about it. */
function open(type: string, kind: CatalogueKind<{ id: string }>, record: { id: string }, place: number) {
  const { authorId, heat = 0, ...description } = kind.describe(record, place)
  const person = authorId ? describePerson(authorId) : undefined
  const author = person && { id: person.id, name: person.nickname, avatar: person.avatar }
  const entry: CatalogueEntry = { id: record.id, type, ...description, author, heat }
  return { entry, kind, record }
}

function openPublic(type: string) {
  const kind = kinds.get(type)
  if (!kind) return []
  return kind
    .records()
    .flatMap((record, place) => (kind.isPublic?.(record) === false ? [] : open(type, kind, record, place)))
}

function openTarget({ targetType, targetId }: Target) {
  const type = toTarget(targetType, targetId).targetType.toLowerCase()
  const kind = kinds.get(type)
  const records = kind?.records() ?? []
  const place = records.findIndex(({ id }) => id === targetId)
  return kind && place >= 0 ? open(type, kind, records[place], place) : undefined
}

/** What everybody may find of one kind. */
export const listCatalogue = (type: string): CatalogueEntry[] => openPublic(type).map(({ entry }) => entry)

/** What everybody may find of these kinds, or of all, each with its paragraphs. */
export const readCatalogue = (types = [...kinds.keys()]) =>
  types
    .flatMap(openPublic)
    .map(({ entry, kind, record }) => ({ entry, paragraphs: kind.readText?.(record) ?? [] }))

/** Public or not; undefined for what has been deleted. */
export const findEntry = (target: Target): CatalogueEntry | undefined => openTarget(target)?.entry

/** The thing that somebody is about to act on. Refuses what is gone, and who may not read it. */
export function reachThing(target: Target, userId: string | undefined) {
  const found = openTarget(target)
  if (!found) throw new Refusal('内容不存在或已删除', 404, 404)
  const { entry, kind, record } = found
  kind.admit?.(record, userId)
  return {
    ...entry,
    kindName: kind.name,
    takesComments: kind.takesComments?.(record) ?? true,
    admitComment: (writerId: string) => kind.admitComment?.(record, writerId),
    noteReports: (reporters: number) => kind.noteReports?.(record, reporters),
    isAttended: kind.isAttended?.(record) ?? false,
    page: kind.liesIn?.(record) ?? toTarget(entry.type, entry.id),
  }
}

/** Hits in the title come first, then those in the author's name or a tag, the subtitle and the text; then the hottest. */
export function searchCatalogue(keyword: string, types?: string[]): (CatalogueEntry & { foundIn: string })[] {
  const wanted = keyword.trim().toLowerCase()
  if (!wanted) return []
  return readCatalogue(types)
    .flatMap(({ entry, paragraphs }) => {
      const texts = [entry.title, entry.author?.name ?? '', entry.subtitle ?? '', ...paragraphs]
      const place = texts.findIndex((text) => text.toLowerCase().includes(wanted))
      const lowest = paragraphs.some((text) => text.toLowerCase() === wanted) ? 1 : 3
      return place < 0 ? [] : { hit: { ...entry, foundIn: texts[place] }, rank: Math.min(place, lowest) }
    })
    .sort((one, other) => one.rank - other.rank || other.hit.heat - one.hit.heat)
    .map(({ hit }) => hit)
}
