import { addDeskPanel } from '@server/base/deskPanels'
import { Hono } from 'hono'
import { html } from 'hono/html'
import { advance, competitions, isPast, needCompetition } from './competitions'

export const routes = new Hono()

addDeskPanel('赛事', () => {
  const steps = competitions.records.map(({ id, title, rounds }) => {
    const round = rounds.find(({ endAt }) => !isPast(endAt))
    return (
      round &&
      html`<form method="post" action="/api/v1/dev/competitions/${id}/advance">
        <button>${title}：${isPast(round.startAt) ? '结束' : '开始'}「${round.title}」</button>
      </form>`
    )
  })
  return html`${steps}`
})

routes.post('/dev/competitions/:id/advance', (c) => {
  advance(needCompetition(c.req.param('id')))
  return c.redirect('/api/v1/dev/desk', 303)
})
