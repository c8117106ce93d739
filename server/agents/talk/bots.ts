import { Refusal } from '@server/base/answers'
import { daysAgo } from '@server/base/records'
import { agents, type CatalogueAgent } from '@server/catalogue/agents'
import { questionPackage } from './selling'

/** An agent of the catalogue, with what it costs and how it is used. */
export interface Bot extends CatalogueAgent {
  /** For each person, once. */
  freeUses: number
  /** Coins for one question beyond free uses and packages. Without it, only packages are sold. */
  fee?: number
  voiceEnabled: boolean
  chatCount: number
  createdAt: string
}

type Terms = Partial<Bot> & Pick<Bot, 'chatCount'>

const termsByName: Partial<Record<string, Terms>> = {
  古籍句读助手: { chatCount: 24_310, voiceEnabled: true },
  诗词鉴赏导师: { chatCount: 18_642, voiceEnabled: true },
  典故溯源官: { chatCount: 9870 },
  国风写作陪练: { chatCount: 6033, freeUses: 3, fee: undefined },
  礼乐生活顾问: { chatCount: 7425 },
  节气生活家: { chatCount: 0 },
  亲子蒙学伴读: { chatCount: 5216, voiceEnabled: true },
  国学学习规划师: { chatCount: 8911 },
  易经卦象研习官: { chatCount: 12_788 },
  象数思维训练师: { chatCount: 1956, freeUses: 3 },
}

export const listBots = (): Bot[] =>
  agents.records.map((agent, place) => {
    const terms = { freeUses: 20, fee: 6, voiceEnabled: false, chatCount: 0, ...termsByName[agent.name] }
    return { ...agent, ...terms, createdAt: daysAgo(terms.chatCount ? 400 - 30 * place : 3) }
  })

export function needBot(id: string): Bot {
  const bot = listBots().find((one) => one.id === id)
  if (!bot) throw new Refusal('智能体不存在', 404, 404)
  return bot
}

export function describeBot({ id, name, type, description, voiceEnabled, createdAt, freeUses, fee }: Bot) {
  const isFree = freeUses >= 20
  const price = isFree ? 0 : (fee ?? questionPackage.amountCoin / questionPackage.entitlement.uses)
  return { id, name, type, voiceEnabled, createdAt, intro: description, isFree, price }
}
