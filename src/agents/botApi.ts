import { listIn } from '@/core/listIn'
import { path } from '@/core/path'
import { getJson, getJsonSilent } from '@/core/requestClient'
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
}

export const fetchAgents = async (): Promise<BotCard[]> => (await fetchBots('/bots')).map(normalizeBotCard)

export const fetchAgentRanking = async (): Promise<BotRankingItem[]> =>
  (await fetchBots('/bots/ranking')).map(toBotRankingItem)
