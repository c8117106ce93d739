import { needUser } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { keep } from '@server/base/records'
import { drawSitePage } from '@server/charts/legacySite/layout'
import { siteHost } from '@server/charts/legacySite/visitors'
import { Hono } from 'hono'
import { html } from 'hono/html'

export const routes = new Hono()

/** Whether somebody lets stations use their account at the old chart site. The ticket names them there. */
const links = keep((): { userId: string; ticket: string; isAllowed: boolean }[] => [])
addPersonalData('profile', 'chartAccountLink', ownRecords(links, ['ticket']))

routes.get('/legacy-paipan/station-sync/me', (c) => {
  const { id: userId } = needUser(c)
  const known = links.records.find((link) => link.userId === userId)
  if (known?.isAllowed) return c.json(success({ state: 'SYNCED' }))
  const link = known ?? { userId, ticket: crypto.randomUUID(), isAllowed: false }
  if (!known) links.records.push(link)
  const authorizationUrl = `https://${siteHost}/authorize.php?ticket=${link.ticket}`
  return c.json(success({ state: 'PENDING_AUTHORIZATION', authorizationUrl }))
})

routes.on(['GET', 'POST'], `/dev/sites/${siteHost}/authorize.php`, (c) => {
  const link = links.records.find(({ ticket }) => ticket === c.req.query('ticket'))
  if (!link)
    return c.html(drawSitePage('账号授权', html`<p class="centre">授权链接已失效，请返回重新打开。</p>`), 404)
  if (c.req.method === 'POST') link.isAllowed = true
  const body = link.isAllowed
    ? html`<h2 class="centre">授权成功</h2><p class="centre">请返回分站使用排盘。</p>`
    : html`<h2>墨灯国学申请关联你的排盘账号</h2>
        <div class="box"><p>在分站里使用排盘工具</p><p>查看并继续你保存过的命盘</p></div>
        <small>站长看不到你的命盘。</small>
        <form method="post" action="authorize.php?ticket=${link.ticket}"><button class="main">同意授权</button></form>`
  return c.html(drawSitePage('账号授权', body))
})
