import { isRecord } from '@/core/server/isRecord'

export const entryIds = [
  'course',
  'mall',
  'classics',
  'audiobook',
  'paipan',
  'article',
  'agent',
  'circles',
  'video',
  'live',
  'voice_qa',
  'competition',
  'institute',
  'offline',
  'station',
  'operator',
] as const
export type EntryId = (typeof entryIds)[number]

/** Home and profile always stay where they are. */
const movableTabIds = ['circle', 'discover', 'paipan'] as const
export type MovableTabId = (typeof movableTabIds)[number]

const homeChannelIds = ['recommend', 'following', 'hot', 'local'] as const
export type HomeChannelId = (typeof homeChannelIds)[number]

export const presentationPageKeys = ['home', 'discover', 'live', 'shop', 'course', 'circle', 'agent'] as const
export type PresentationPageKey = (typeof presentationPageKeys)[number]

const moduleTypes = ['notice', 'richtext', 'entry-grid', 'banner'] as const

/** How the server relabels, hides or moves an entry or a tab. */
export interface EntryOverride<Id extends string = string> {
  id: Id
  visible: boolean
  order: number
  label?: string
}

/** A block that the server puts on a page. */
export interface PageModule {
  id: string
  type: (typeof moduleTypes)[number]
  title: string
  text: string
  entries: EntryId[]
  /** What a tap opens. */
  targetEntryId?: EntryId
  /** Such as "/assets/spring.webp". A banner always has one. */
  imagePath?: string
  columns?: 3 | 4 | 5
}

/** Which modules, tabs and channels the app shows, under which names and in which order. */
export interface PresentationConfig {
  schemaVersion: 1
  entries: EntryOverride<EntryId>[]
  navigation: EntryOverride<MovableTabId>[]
  homeChannels: HomeChannelId[]
  pages: Partial<Record<PresentationPageKey, PageModule[]>>
}

export const defaultPresentation: PresentationConfig = {
  schemaVersion: 1,
  entries: [],
  navigation: [],
  homeChannels: [...homeChannelIds],
  pages: {},
}

/**
 * What this version of the app does not know is left out. Anything else that is wrong makes the whole presentation the
 * default one: half of it could hide what people look for.
 */
export function validatePresentation(value: unknown): PresentationConfig {
  try {
    return readPresentation(value)
  } catch {
    return defaultPresentation
  }
}

function readPresentation(value: unknown): PresentationConfig {
  const presentation = readRecord(value, ['schemaVersion', 'entries', 'navigation', 'homeChannels', 'pages'])
  must(presentation.schemaVersion === 1)
  const homeChannels = readList(presentation.homeChannels ?? homeChannelIds, 4)
  must(homeChannels.length > 0 && homeChannels.every(isOneOf(homeChannelIds)) && areDistinct(homeChannels))
  const pages = readRecord(presentation.pages ?? {})
  const pageKeys = presentationPageKeys.filter((key) => Object.hasOwn(pages, key))
  return {
    schemaVersion: 1,
    entries: validateEntryOverrides(presentation.entries, entryIds),
    navigation: validateEntryOverrides(presentation.navigation, movableTabIds),
    homeChannels: homeChannels as HomeChannelId[],
    pages: Object.fromEntries(pageKeys.map((key) => [key, readModules(pages[key])])),
  }
}

/** Throws when a rule is broken. */
export function validateEntryOverrides<Id extends string>(
  value: unknown,
  allowedIds: readonly Id[],
): EntryOverride<Id>[] {
  const overrides = readList(value ?? [], 20)
    .map((item) => readRecord(item, ['id', 'visible', 'order', 'label']))
    .filter(({ id }) => isOneOf(allowedIds)(id))
  must(areDistinct(overrides.map(({ id }) => id)))
  return overrides.map(({ id, visible, order, label }) => {
    must(typeof visible === 'boolean')
    must(Number.isInteger(order) && Number(order) >= 0 && Number(order) <= 100)
    const text = readText(label, 24)
    return { id: id as Id, visible: visible as boolean, order: Number(order), ...(text && { label: text }) }
  })
}

function readModules(value: unknown): PageModule[] {
  const modules = readList(value, 12)
    .map((item) => readRecord(item))
    .filter(({ type }) => isOneOf(moduleTypes)(type))
    .map(readModule)
  must(areDistinct(modules.map(({ id }) => id)))
  return modules
}

const moduleFields = ['id', 'type', 'title', 'text', 'entries', 'targetEntryId', 'imagePath', 'columns']

function readModule(value: Record<string, unknown>): PageModule {
  const { id, type, title, text, targetEntryId, imagePath, columns } = readRecord(value, moduleFields)
  must(matches(id, /^[a-z][a-z0-9-]{1,47}$/))
  const entries = readList(value.entries ?? [], 10).filter(isOneOf(entryIds))
  must(areDistinct(entries))
  must(!targetEntryId || isOneOf(entryIds)(targetEntryId))
  must(imagePath ? matches(imagePath, /^\/assets\/[\w/-]+\.(png|jpe?g|webp)$/) : type !== 'banner')
  must(isOneOf([3, 4, 5])(columns ?? 3))
  return {
    id,
    type,
    title: readText(title, 60),
    text: readText(text, 1000),
    entries,
    ...(targetEntryId ? { targetEntryId } : {}),
    ...(imagePath ? { imagePath } : {}),
    ...(columns ? { columns } : {}),
  } as PageModule
}

function must(holds: boolean): void {
  if (!holds) throw new Error('A rule of the presentation is broken')
}

const matches = (value: unknown, pattern: RegExp) => typeof value === 'string' && pattern.test(value)
const areDistinct = (values: unknown[]) => new Set(values).size === values.length
const isOneOf =
  <T>(allowed: readonly T[]) =>
  (value: unknown): value is T =>
    allowed.includes(value as T)

function readRecord(value: unknown, allowedFields?: string[]): Record<string, unknown> {
  must(isRecord(value))
  const record = value as Record<string, unknown>
  must(!allowedFields || Object.keys(record).every(isOneOf(allowedFields)))
  return record
}

function readList(value: unknown, maxLength: number): unknown[] {
  must(Array.isArray(value) && value.length <= maxLength)
  return value as unknown[]
}

/** One line without markup; empty when absent. */
function readText(value: unknown, maxLength: number): string {
  const text = value ?? ''
  // biome-ignore lint/suspicious/noControlCharactersInRegex: these are what it looks for
  must(typeof text === 'string' && text.length <= maxLength && !/[<>\x00-\x1f]/.test(text))
  return text as string
}
