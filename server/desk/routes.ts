import { describePerson } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { deskPanels } from '@server/base/deskPanels'
import { drawDevPage } from '@server/base/devPage'
import { finishTask, type Task, tasks } from '@server/base/later'
import { readText } from '@server/base/readBody'
import { Hono } from 'hono'
import { html } from 'hono/html'

/** Plays the platform's people in development and in the tests: a page of all that waits, at /api/v1/dev/desk. */
export const routes = new Hono()

function drawTask({ id, title, userId, dueAt, refuse }: Task) {
  const action = `/api/v1/dev/desk/${encodeURIComponent(id)}`
  const seconds = Math.ceil((dueAt - Date.now()) / 1000)
  return html`<article data-task="${id}">
  <strong>${title}</strong><br />
  ${userId && `${describePerson(userId).nickname} · `}${seconds} 秒后自动${refuse ? '通过' : '办理'}
  <form method="post" action="${action}"><button name="answer" value="approve">${refuse ? '通过' : '立即办理'}</button></form>
  ${
    refuse &&
    html`<form method="post" action="${action}">
    <input name="reason" required aria-label="驳回理由" placeholder="驳回理由" />
    <button name="answer" value="refuse">驳回</button>
  </form>`
  }
</article>`
}

routes.get('/dev/desk', (c) => {
  const waiting = [...tasks.records.values()].reverse()
  return c.html(
    drawDevPage(
      '开发审核台',
      html`<p>在这里扮演平台的审核员，不必等那一分钟。</p>
${waiting.length ? waiting.map(drawTask) : html`<p>没有等待处理的事。</p>`}
${[...deskPanels].map(([title, draw]) => html`<h1>${title}</h1>${draw()}`)}`,
    ),
  )
})

routes.post('/dev/desk/:id', async (c) => {
  const { answer, reason } = await c.req.parseBody()
  const task = tasks.records.get(c.req.param('id'))
  if (!task) throw new Refusal('这件事已经处理过了', 404, 404)
  if (answer === 'approve') finishTask(task)
  else if (answer === 'refuse' && task.refuse && readText(reason)) finishTask(task, readText(reason))
  else throw new Refusal('请选择通过，或写明理由后驳回')
  return c.redirect('/api/v1/dev/desk', 303)
})
