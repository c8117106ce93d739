import { getClientConfig } from './clientConfig'
import { isModuleEnabled, isPathModuleEnabled } from './gates'
import type { EntryId, EntryOverride } from './presentationConfig'

/** A way into a part of the app. */
export interface EntryPoint<Id extends string = string> {
  id: Id
  /** A name of the icon registry. */
  icon: string
  label: string
  href: string
}

export const entryRegistry: readonly EntryPoint<EntryId>[] = [
  { id: 'course', icon: 'book-open', label: '课程', href: '/courses' },
  { id: 'mall', icon: 'shopping-bag', label: '商城', href: '/mall' },
  { id: 'classics', icon: 'scroll-text', label: '古籍馆', href: '/pkg-classics/home/index' },
  { id: 'audiobook', icon: 'headphones', label: '听书', href: '/pkg-classics/audiobooks/index' },
  { id: 'paipan', icon: 'layout-grid', label: '排盘', href: '/pages/paipan/index' },
  { id: 'article', icon: 'file-text', label: '文章', href: '/pkg-circle/articles/index' },
  { id: 'agent', icon: 'bot', label: '智能体广场', href: '/agents' },
  { id: 'circles', icon: 'users', label: '圈子广场', href: '/pages/circles/index' },
  { id: 'video', icon: 'play', label: '视频', href: '/videos' },
  { id: 'live', icon: 'radio', label: '直播', href: '/pkg-live/plaza/index' },
  {
    id: 'voice_qa',
    icon: 'mic',
    label: '付费语音问答',
    href: '/pkg-agent/agent/yunzhu-voice?scene=plaza&contextId=yunzhu',
  },
  { id: 'competition', icon: 'trophy', label: '赛事', href: '/competition' },
  { id: 'institute', icon: 'graduation-cap', label: '研究院', href: '/institute' },
  { id: 'offline', icon: 'map-pin', label: '线下驿站', href: '/offline/stations' },
  { id: 'station', icon: 'building-2', label: '分站', href: '/join/station' },
  { id: 'operator', icon: 'briefcase', label: '运营商', href: '/join/operator' },
]

/** On the home page. */
const coreEntryIds: EntryId[] = [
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
]

/** On the discover page, in this order. */
const businessEntryIds: EntryId[] = ['station', 'operator', 'institute', 'offline', 'competition']

const contentModuleMap: Readonly<Partial<Record<string, EntryId>>> = {
  course: 'course',
  product: 'mall',
  shop: 'mall',
  mall: 'mall',
  classic: 'classics',
  classic_book: 'classics',
  ebook: 'classics',
  classics: 'classics',
  audiobook: 'audiobook',
  audio: 'audiobook',
  paipan: 'paipan',
  article: 'article',
  agent: 'agent',
  bot: 'agent',
  circle: 'circles',
  circles: 'circles',
  post: 'circles',
  voice_qa: 'voice_qa',
  competition: 'competition',
  institute: 'institute',
  offline: 'offline',
  video: 'video',
  live: 'live',
  live_room: 'live',
  livestream: 'live',
}

export const getPresentation = () => getClientConfig().ui.presentation

/** What the server shows at the moment; take it once for a whole list. */
export function getPresentationState() {
  const snapshot = getClientConfig()
  const { presentation } = snapshot.ui
  const moduleVisible = (module?: string): boolean =>
    isModuleEnabled(module, snapshot.features) &&
    !presentation.entries.some(({ id, visible }) => id === module && !visible)
  return {
    snapshot,
    presentation,
    moduleVisible,
    contentVisible: (type = ''): boolean => moduleVisible(contentModuleMap[type.toLowerCase()]),
    linkVisible: (link: string): boolean =>
      isPathModuleEnabled(link, snapshot.features) && moduleVisible(linkModuleOf(link)),
  }
}
/** @public */
export type PresentationState = ReturnType<typeof getPresentationState>

export const isModuleVisible = (module?: string) => getPresentationState().moduleVisible(module)
export const isContentVisible = (type?: string) => getPresentationState().contentVisible(type)
export const isLinkVisible = (link: string) => getPresentationState().linkVisible(link)

/** Relabels, hides and moves entries as the server says; the others keep their places. */
export function applyEntryOverrides<Entry extends { id: string; label: string }>(
  entries: readonly Entry[],
  overrides: readonly EntryOverride[],
): Entry[] {
  return entries
    .map((entry, index) => {
      const override = overrides.find(({ id }) => id === entry.id)
      return {
        entry: { ...entry, label: override?.label || entry.label },
        isVisible: override?.visible !== false,
        order: override?.order ?? index,
      }
    })
    .filter(({ isVisible }) => isVisible)
    .sort((one, other) => one.order - other.order)
    .map(({ entry }) => entry)
}

function listVisibleEntries(ids: readonly EntryId[]): EntryPoint<EntryId>[] {
  const { presentation, moduleVisible } = getPresentationState()
  const entries = ids.map((id) => entryRegistry.find((entry) => entry.id === id)!)
  return applyEntryOverrides(entries, presentation.entries).filter(({ id }) => moduleVisible(id))
}

export const listVisibleCoreEntries = () => listVisibleEntries(coreEntryIds)
export const listVisibleBusinessEntries = () => listVisibleEntries(businessEntryIds)

/** The tool tab shows the taiji emblem in place of an icon. */
export const bottomNavTabs = [
  { id: 'home', label: '首页', icon: 'home', page: '/pages/index/index' },
  { id: 'circle', label: '圈子', icon: 'users', page: '/pages/circles/index' },
  { id: 'paipan', label: '工具', icon: '', page: '/pages/paipan/index' },
  { id: 'discover', label: '发现', icon: 'compass', page: '/pages/discover/index' },
  { id: 'profile', label: '我的', icon: 'user', page: '/pages/profile/index' },
] as const
export type BottomNavTab = Omit<(typeof bottomNavTabs)[number], 'label'> & { label: string }

/** The first and the last tab always stay; the server may relabel, hide and move the others. */
export function listVisibleTabs(): BottomNavTab[] {
  const { presentation, moduleVisible } = getPresentationState()
  const [home, ...others] = bottomNavTabs
  const profile = others.pop()!
  const movable = applyEntryOverrides<BottomNavTab>(others, presentation.navigation)
  return [home, ...movable.filter(({ id }) => moduleVisible(id === 'circle' ? 'circles' : id)), profile]
}

/**
 * The module that a link leads into: the first row with a path that fits. A path stands for itself and all below it, one
 * that ends in a mark for all that begins so. What people have bought or saved belongs to no module and is never hidden.
 */
const linkModules: [module: EntryId | '', ...paths: string[]][] = [
  ['', '/pkg-order/', '/order', '/orders', '/shop/orders', '/shop/my-orders', '/shop/after-sale'],
  ['', '/shop/addresses', '/pkg-shop/after-sale', '/pkg-shop/my-orders', '/pkg-shop/orders'],
  ['', '/pkg-classics/bookshelf', '/pkg-classics/bookmarks', '/pkg-classics/notes'],
  ['', '/courses/my-learning', '/pkg-course/learn', '/pkg-circle/circles/me'],
  ['', '/pkg-agent/agent/yunzhu-voice-history'],
  ['voice_qa', '/pkg-agent/agent/yunzhu-voice', '/pkg-agent/agent/yunzhu-voice-topup'],
  ['voice_qa', '/pkg-agent/agent/voice-call', '/pkg-circle/circles/voice-agent'],
  ['competition', '/pkg-competition/', '/competition'],
  ['institute', '/pkg-institute/', '/institute'],
  ['offline', '/pkg-offline/', '/offline'],
  ['station', '/join/station'],
  ['operator', '/join/operator'],
  ['live', '/pkg-live/', '/live', '/lives'],
  ['audiobook', '/pkg-classics/audiobooks', '/pkg-classics/audio-player'],
  ['classics', '/pkg-classics/', '/ebook', '/classics'],
  ['course', '/pkg-course/', '/courses', '/courses-'],
  ['mall', '/pkg-mall/', '/pkg-shop/', '/mall', '/shop'],
  ['video', '/pkg-video/', '/video', '/videos'],
  ['', '/customer-service', '/pkg-agent/agent/customer-service'],
  ['agent', '/pkg-agent/', '/agent', '/agents'],
  ['paipan', '/pages/paipan/', '/pkg-paipan/', '/paipan'],
  ['article', '/pkg-circle/articles', '/pkg-circle/article'],
  ['circles', '/pages/circles/', '/pkg-circle/circles/', '/circle', '/circles'],
]

const editorPages = /^\/pkg-circle\/circles\/(editor|publish)(\/|$)/

function linkModuleOf(link: string): string {
  const [path, query = ''] = link.split(/\?(.*)/s)
  if (editorPages.test(path)) {
    const type = new URLSearchParams(query).get('type')
    if (type === 'article' || type === 'course') return type
  }
  const fits = (prefix: string) =>
    /\w$/.test(prefix) ? path === prefix || path.startsWith(`${prefix}/`) : path.startsWith(prefix)
  return linkModules.find(([, ...paths]) => paths.some(fits))?.[0] ?? ''
}
