import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { getJson, getJsonSilent } from '@/core/server/requestClient'
import { buyWithCoins } from '@/payments/coinPurchase'
import {
  type BotCard,
  type BotListItem,
  type BotQuota,
  type BotRankingItem,
  normalizeBotCard,
  type ServerBot,
  toBotListItem,
  toBotQuota,
  toBotRankingItem,
} from './bot'

const fetchBots = async (address: string): Promise<ServerBot[]> =>
  listIn<ServerBot>(await getJson(address), 'rows', 'items')

export const botApi = {
  /** All agents, or those of a type such as "BAZI". */
  async list(type?: string): Promise<BotListItem[]> {
    return (await fetchBots(type ? path`/bots?type=${type}` : '/bots')).map(toBotListItem)
  },

  /** `silent` when the person did not ask for it. */
  async getQuota(botId: string, silent = false): Promise<BotQuota> {
    const get = silent ? getJsonSilent : getJson
    return toBotQuota(Object(await get(path`/bots/${botId}/quota`)))
  },

  /** Sells more questions for coins. Nothing is purchased when the person says no. */
  async purchaseUses(botId: string): Promise<{ purchased: number }> {
    const order = await buyWithCoins({ kind: 'BOT_COUNT', resourceId: botId })
    if (order && order.status !== 'COMPLETED') throw new Error('未完成购买；请核原结果')
    return { purchased: Number(order?.entitlement?.uses) || 0 }
  },
}

export const fetchAgents = async (): Promise<BotCard[]> => (await fetchBots('/bots')).map(normalizeBotCard)

export const fetchAgentRanking = async (): Promise<BotRankingItem[]> =>
  (await fetchBots('/bots/ranking')).map(toBotRankingItem)
