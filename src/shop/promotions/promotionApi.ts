import { type Amount, readMoney } from '@/core/format'
import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { getJson, getJsonSilent, getRecord, postJson } from '@/core/server/requestClient'
import { type RawFlashSale, toFlashSaleBoard, toFlashSaleZone } from './flashSales'
import {
  type RawGroupBuy,
  type RawGroupResult,
  type RawParticipation,
  toGroupBuy,
  toGroupBuyDetail,
  toGroupBuyFailure,
  toGroupBuySuccess,
  toGroupBuyZoneItem,
  toMyGroupBuy,
  toOpenGroups,
} from './groupBuys'

const findActiveFlashSale = async () =>
  (await getJson<RawFlashSale[] | null>('/marketing/flash-sales/active'))?.[0]

const fetchActiveGroupBuys = async () =>
  listIn<RawGroupBuy>(await getJson('/marketing/group-buys/active'), 'items')

const fetchGroupResult = (activityId: string) =>
  getRecord<RawGroupResult>(path`/marketing/group-buys/${activityId}/my-result`)

export const promotionApi = {
  getFlashSale: async () => toFlashSaleZone(await findActiveFlashSale()),
  getFlashSaleFull: async () => toFlashSaleBoard(await findActiveFlashSale()),
  getActiveGroupBuys: async () => (await fetchActiveGroupBuys()).map(toGroupBuyZoneItem),

  async getGroupBuyList() {
    const mine = getJsonSilent('/marketing/group-buys/my').catch(() => [])
    const list = (await fetchActiveGroupBuys()).map(toGroupBuy)
    return { list, myList: listIn<RawParticipation>(await mine, 'items').map(toMyGroupBuy) }
  },

  async getGroupBuyDetail(activityId: string) {
    const answer = await getRecord<RawGroupBuy>(path`/marketing/group-buys/${activityId}/detail`)
    return { detail: toGroupBuyDetail(answer), activeGroups: toOpenGroups(answer) }
  },

  async joinGroupBuy(activityId: string, groupId?: string) {
    const address = path`/marketing/group-buys/${activityId}/join`
    const answer = await postJson<{ orderId?: string; amount?: Amount } | null>(
      address,
      groupId ? { groupId } : {},
    )
    const amount = readMoney(answer?.amount)
    if (!answer?.orderId || amount === undefined) throw new Error(groupId ? '参团失败' : '开团失败')
    return { orderId: answer.orderId, amount }
  },

  async getGroupBuySuccess(activityId: string) {
    const answer = await fetchGroupResult(activityId)
    if (answer.status === 'WAITING') throw new Error('拼团尚未成功，请返回拼团订单查看进度')
    if (answer.status !== 'SUCCESS') throw new Error('拼团未成功，请返回订单查看退款进度')
    return toGroupBuySuccess(answer)
  },

  async getGroupBuyFail(activityId: string) {
    const answer = await fetchGroupResult(activityId)
    if (answer.status !== 'REFUNDED') throw new Error('拼团尚未失败，请返回拼团订单查看当前状态')
    return toGroupBuyFailure(answer)
  },
}
