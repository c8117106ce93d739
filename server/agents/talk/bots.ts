import { currentUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { daysAgo } from '@server/base/records'
import { findRights } from '@server/base/rights'
import { agents } from '@server/catalogue/agents'
import { Hono } from 'hono'
import type { ServerBot } from '@/agents/bot'

/** Of the catalogue's agents, in their order. */
const chatCounts = [24_310, 18_642, 9870, 6033, 7425, 3120, 5216, 8911, 12_788, 1956]
const paidAgentNames = ['象数思维训练师']

const listBots = (): (ServerBot & { id: string })[] =>
  agents.records.map(({ id, name, type, description }, i) => ({
    id,
    name,
    type,
    intro: description,
    price: paidAgentNames.includes(name) ? 9.9 : 0,
    chatCount: chatCounts[i],
    userCount: Math.round(Number(chatCounts[i]) / 3.2),
    createdAt: daysAgo(4 + 21 * i),
  }))

export const routes = new Hono()

routes.get('/bots', (c) => {
  const type = c.req.query('type')
  return c.json(success(listBots().filter((bot) => !type || bot.type === type)))
})

routes.get('/bots/ranking', (c) =>
  c.json(success(listBots().sort((a, b) => Number(b.chatCount) - Number(a.chatCount)))),
)

routes.get('/bots/:id/quota', (c) => {
  const bot = listBots().find(({ id }) => id === c.req.param('id'))
  if (!bot) throw new Refusal('智能体不存在', 404, 404)
  const bought = findRights(currentUser(c)?.id ?? '', 'BOT_COUNT', bot.id)
  return c.json(
    success({
      freeMode: !bot.price,
      freeUses: bot.price ? 3 : 20,
      freeUsed: 0,
      pricePer10Coin: 50,
      paidRemaining: bought.reduce((sum, { quantity = 0 }) => sum + quantity, 0),
    }),
  )
})
