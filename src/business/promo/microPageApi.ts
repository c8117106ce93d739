import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { deleteJson, getJson, getRecord, postForResult, postJson, putJson } from '@/core/server/requestClient'
import type { MicroPage, MicroPageBlock } from './microPage'

export type BlockChanges = Pick<MicroPageBlock, 'title' | 'config'>

export const microPageApi = {
  getMy: async () => listIn(await getJson('/station/micro-page/my'), 'items') as MicroPage[],

  getDetail: (pageId: string) => getRecord<MicroPage>(path`/station/micro-page/${pageId}`),

  create: (name: string, description?: string) =>
    postForResult<MicroPage>('/station/micro-page', { name, description }),

  /** Under one `requestId` a block is added only once. */
  addComponent: (pageId: string, block: Omit<MicroPageBlock, 'id'> & { requestId: string }) =>
    postForResult<MicroPageBlock>(path`/station/micro-page/${pageId}/components`, block),

  updateComponent: (pageId: string, blockId: string, changes: BlockChanges) =>
    putJson(path`/station/micro-page/${pageId}/components/${blockId}`, changes),

  deleteComponent: (pageId: string, blockId: string) =>
    deleteJson(path`/station/micro-page/${pageId}/components/${blockId}`),

  sortComponents: (pageId: string, componentIds: string[]) =>
    putJson(path`/station/micro-page/${pageId}/components/sort`, { componentIds }),

  publish: (pageId: string) => postJson(path`/station/micro-page/${pageId}/publish`, {}),
}
