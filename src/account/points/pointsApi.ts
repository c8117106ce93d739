import { listIn } from '@/core/server/listIn'
import { getJson, postJson } from '@/core/server/requestClient'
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
}

/** The server's answers as they are. */
export const pointsReads = {
  getPoints: () => getJson<Partial<PointsBalance> | null>('/users/me/points'),
  getPointsRecords: () => getJson('/users/me/points/records'),
  getGrowth: () => getJson('/users/me/growth'),
}

export const pointsApi = {
  getInfo: async () => toPointsBalance(await pointsReads.getPoints()),

  getTasks: async () => listIn(await getJson('/users/me/points/tasks')) as PointsTask[],

  getHistory: async () =>
    listIn<ServerPointsRecord>(await pointsReads.getPointsRecords(), 'items').map(normalizePointsRecord),

  getExchangeItems: async () =>
    listIn<PointsProduct>(await getJson('/users/me/points/products')).map(normalizePointsProduct),

  /** Never rejects. */
  exchange: (productId: string): Promise<PointsExchangeResult> =>
    sendOnce(`points-exchange:${productId}`, (requestId) =>
      postJson<{ reward?: string } | null>('/users/me/points/exchange', { productId, requestId }),
    ).then(
      (answer) => ({ success: true, message: answer?.reward || '兑换成功' }),
      (error: Error) => ({ success: false, message: error.message || '兑换失败' }),
    ),
}
