import { currentUser, needUser, readerId } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { readBody } from '@server/base/readBody'
import { daysAgo, keep } from '@server/base/records'
import { openTicket, type Ticket, ticketTypes } from '@server/base/tickets'
import { hideFromFeed } from '@server/feeds/feeds'
import { Hono } from 'hono'

const past = (days: number, type: string, content: string, reply: string | null): Ticket => ({
  id: `F${days}`,
  userId: readerId,
  type,
  content,
  contact: '',
  images: [],
  status: reply ? 'resolved' : 'processing',
  reply,
  createdAt: daysAgo(days),
})

/** The newest first. */
const tickets = keep(() => [
  past(3, 'suggestion', '希望书架能按读到的先后排序\n常读的几本总要往下翻才找得到。', null),
  past(
    26,
    'content',
    '《论语》首章的“说”字\n“不亦说乎”朗读成了 shuō，此处通“悦”。',
    '所言极是，此处当读 yuè，已转给负责朗读的同事。多谢指正。',
  ),
])

addPersonalData('profile', 'feedback', ownRecords(tickets))

export const routes = new Hono()

routes.get('/users/feedback/types', (c) => c.json(success(ticketTypes.map(({ reply, ...type }) => type))))

routes.get('/users/feedback/history', (c) => {
  const { id } = needUser(c)
  return c.json(success(tickets.records.filter(({ userId }) => userId === id)))
})

routes.post('/users/feedback', async (c) => {
  const body = await readBody(c)
  if (body.type === 'feed_dislike') hideFromFeed(currentUser(c)?.id, String(body.content))
  else tickets.records.unshift(openTicket(needUser(c).id, body))
  return c.json(success())
})
