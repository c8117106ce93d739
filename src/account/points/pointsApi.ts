import { failureText } from '@/core/server/apiAnswer'
import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { getJson, getRecord, postJson } from '@/core/server/requestClient'
import { sendOnce } from '@/payments/sendOnce'
import {
  normalizePointsProduct,
  normalizePointsRecord,
  type PointsBalance,
  type PointsProduct,
  type PointsTask,
  type ServerPointsRecord,
  toPointsBalance,
} from './points'

export interface PointsExchangeResult {
  success: boolean
  message: string
  /** The server had this request already, and has taken no more points. */
  duplicate?: boolean
}

/** The server's answers as they are. */
export const pointsReads = {
  getPoints: () => getRecord<Partial<PointsBalance>>('/users/me/points'),
  getPointsRecords: (page = 1, pageSize = 20) =>
    getJson(path`/users/me/points/records?page=${page}&pageSize=${pageSize}`),
  getGrowth: () => getJson('/users/me/growth'),
}

export const pointsApi = {
  getInfo: async () => toPointsBalance(await pointsReads.getPoints()),

  getTasks: async () => listIn(await getJson('/users/me/points/tasks')) as PointsTask[],

  /** The newest first. */
  async getHistory(page?: number, pageSize?: number) {
    const answer = await pointsReads.getPointsRecords(page, pageSize)
    const items = listIn<ServerPointsRecord>(answer, 'items').map(normalizePointsRecord)
    return { items, total: Number(Object(answer).total) || items.length }
  },

  getExchangeItems: async () =>
    listIn<PointsProduct>(await getJson('/users/me/points/products')).map(normalizePointsProduct),

  /** Never rejects. */
  exchange: (productId: string): Promise<PointsExchangeResult> =>
    sendOnce(`points-exchange:${productId}`, (requestId) =>
      postJson<{ reward?: string; duplicate?: boolean } | null>('/users/me/points/exchange', {
        productId,
        requestId,
      }),
    ).then(
      (answer) => ({ success: true, message: answer?.reward || '兑换成功', duplicate: answer?.duplicate }),
      (error: Error) => ({ success: false, message: failureText(error, '兑换失败') }),
    ),
}
