import { type CatalogueEntry, listCatalogue } from '@server/catalogue/catalogue'

export const slotsOfBoard = 6

/** The boards of one kind of content: what the catalogue calls it, and what a slot does. */
const plainBoards = [
  { board: 'course', label: '课堂', scope: '仅限课程', type: 'course', contentType: 'course' },
  { board: 'mall', label: '商城', scope: '仅限商品', type: 'product', contentType: 'product' },
  { board: 'circle', label: '圈子', scope: '仅限圈子', type: 'circle', contentType: 'circle' },
  { board: 'agent', label: '智能体', scope: '仅限智能体', type: 'agent', contentType: 'agent' },
  { board: 'ebook', label: '古籍', scope: '仅限古籍', type: 'classic', contentType: 'ebook' },
  { board: 'article', label: '文章', scope: '仅限文章', type: 'article', contentType: 'article' },
  { board: 'video', label: '短视频', scope: '仅限短视频', type: 'video', contentType: 'video' },
  { board: 'live', label: '直播', scope: '结束后自动下架', type: 'live', contentType: 'live_room' },
]

export const boards = [{ board: 'home', label: '首页', scope: '任意类别' }, ...plainBoards].map(
  ({ board, label, scope }) => ({ board, label, scope }),
)

function toPinnable({ id, type, title, cover = '', payload }: CatalogueEntry, contentType: string) {
  const liveStatus = type === 'live' ? (payload?.isLive ? 'live' : 'scheduled') : undefined
  const [price, viewerCount] = [payload?.price, payload?.viewerCount] as (number | undefined)[]
  return { id, contentType, title, cover, price, liveStatus, viewerCount }
}

export type Pinnable = ReturnType<typeof toPinnable>

/** What is public and may stand on a board; for the home board the kinds take turns. */
export function listPinnable(board: string): Pinnable[] {
  return plainBoards
    .filter((plain) => board === 'home' || plain.board === board)
    .flatMap(({ type, contentType }) =>
      listCatalogue(type).map((entry, place) => ({ place, thing: toPinnable(entry, contentType) })),
    )
    .sort((one, other) => one.place - other.place)
    .map(({ thing }) => thing)
}
