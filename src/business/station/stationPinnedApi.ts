import { listIn } from '@/core/server/listIn'
import { path, toQuery } from '@/core/server/path'
import { getJson, putJson } from '@/core/server/requestClient'
import {
  type CatalogFilter,
  type PinnedBoardSummary,
  type PinnedCatalogItem,
  type PinnedSlot,
  toPinnedBoard,
} from './pinned'

export const stationPinnedApi = {
  getBoards: async (stationId: string) =>
    listIn(await getJson(path`/station-pinned/${stationId}`)).map(toPinnedBoard),

  getSummary: async (stationId: string) =>
    listIn(await getJson(path`/station-pinned/${stationId}/summary`)) as PinnedBoardSummary[],

  async getCatalog(stationId: string, { board, filterBoard, q, status }: CatalogFilter) {
    const address = `${path`/station-pinned/${stationId}/catalog`}?${toQuery({ board, filterBoard, q, status })}`
    return listIn(await getJson(address), 'items') as PinnedCatalogItem[]
  },

  /** All slots of one board, the empty ones too. */
  saveBatch: (stationId: string, board: string, slots: PinnedSlot[]) =>
    putJson(path`/station-pinned/${stationId}/batch`, {
      board,
      slots: slots.map(({ slotIndex, content }) => ({
        slotIndex,
        contentType: content?.contentType ?? null,
        contentId: content?.id ?? null,
      })),
    }),
}
