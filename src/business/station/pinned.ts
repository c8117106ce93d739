import { recordReader } from '@/core/server/recordReader'

export interface PinnedCatalogItem {
  id: string
  /** A key of `pinnedContentTypeLabels`. */
  contentType: string
  title: string
  cover?: string
  price?: number
  viewerCount?: number
  /** "live" while it is on air; any other word for one that is planned. */
  liveStatus?: string
}

export interface PinnedSlot {
  slotIndex: number
  content: PinnedCatalogItem | null
}

/** A part of the app on which a station's customers first see what its master has chosen. */
export interface PinnedBoard {
  board: string
  label: string
  scope: string
  slots: PinnedSlot[]
}

export const toPinnedBoard = recordReader<PinnedBoard>({
  board: '',
  label: '',
  scope: '',
  slots: [{ slotIndex: 0, content: null }],
})

export interface PinnedBoardSummary {
  board: string
  label: string
  count: number
  total: number
}

export interface CatalogFilter {
  board: string
  filterBoard?: string
  q?: string
  status?: string
}

export const pinnedContentTypeLabels: Partial<Record<string, string>> = {
  course: '课堂',
  product: '商城',
  circle: '圈子',
  agent: '智能体',
  ebook: '古籍',
  article: '文章',
  video: '短视频',
  live_room: '直播',
}

/** What the rest of the app calls that kind. */
export const toPlainType = (contentType: string) => (contentType === 'live_room' ? 'live' : contentType)

export const listContents = (slots: PinnedSlot[]) => slots.flatMap(({ content }) => content ?? [])
