import { createHash, randomInt } from 'node:crypto'
import { Refusal, success } from '@server/base/answers'
import { readBody, readText } from '@server/base/readBody'
import { Hono } from 'hono'
import { isRealMoment } from '@/charts/calendar/wallClock'
import { drawChart, drawMissingChart, drawOrder, drawOwnCharts, drawSignIn } from './chartPages'
import { findOldChart, findTrade, listOldCharts, oldCharts } from './oldCharts'
import { drawBirthForm, drawCompass, drawToolList } from './toolPages'
import { admitVisitor, findOwner, findVisitor, siteHost } from './visitors'

/** The old web site of the chart tools and its payment site, where the app's site mirror looks for them. */
export const routes = new Hono()

const site = `/dev/sites/${siteHost}`

routes.get(`${site}/vexoApp.php`, (c) => {
  admitVisitor(c)
  return c.redirect(c.req.query('to') === 'my' ? 'my.php' : 'guide.php?mod=index&act=vexo')
})
routes.get(`${site}/guide.php`, (c) => c.html(drawToolList()))
routes.get(`${site}/compass.php`, (c) => c.html(drawCompass()))
routes.get(`${site}/bazi.php`, (c) => c.html(drawBirthForm()))

routes.post(`${site}/bazi.php`, async (c) => {
  const form = await c.req.parseBody()
  const [year, month, day, hour, minute] = readText(form.birth).split(/\D/).map(Number)
  const birth = { year, month, day, hour, minute }
  const longitude = readText(form.longitude) ? Number(form.longitude) : undefined
  if (!(year >= 1900 && year <= 2100 && isRealMoment(birth)))
    return c.html(drawBirthForm('请填写 1900 至 2100 年间的出生时间。'))
  if (longitude !== undefined && !(longitude >= 73 && longitude <= 136))
    return c.html(drawBirthForm('旧版只支持国内经度（东经 73 至 136 度）。'))
  const id = crypto.randomUUID()
  oldCharts.records.unshift({
    id,
    ownerId: findOwner(c),
    name: readText(form.name) || '缘主',
    birth,
    longitude,
  })
  return c.redirect(`app_p1.php?id=${id}`, 303)
})

for (const page of ['p1.php', 'app_p1.php'])
  routes.get(`${site}/${page}`, (c) => {
    const chart = findOldChart(c.req.query('id'))
    if (!chart) return c.html(drawMissingChart(), 404)
    return c.html(drawChart(chart, page === 'app_p1.php' && chart.ownerId === findOwner(c)))
  })

routes.get(`${site}/my.php`, (c) => {
  const visitor = findVisitor(c)
  return c.html(visitor ? drawOwnCharts(listOldCharts(visitor)) : drawSignIn())
})

routes.get(`${site}/order.php`, (c) => {
  const chart = findOldChart(c.req.query('id'))
  if (!findVisitor(c)) return c.html(drawSignIn())
  if (!chart || chart.ownerId !== findVisitor(c)) return c.html(drawMissingChart(), 404)
  chart.trade ??= { tradeNo: `PP${Date.now()}${randomInt(1000, 10_000)}`, isPaid: false }
  return c.html(drawOrder(chart, chart.trade))
})

function needOpenTrade(tradeNo?: string) {
  const trade = findTrade(tradeNo)
  if (!trade || trade.isPaid) throw new Refusal('订单不存在或已支付', 404, 404)
  return trade
}

routes.get('/dev/sites/www.pay.example.com/app/getTrade.php', (c) => {
  const { tradeNo } = needOpenTrade(c.req.query('trade_no'))
  const nonceStr = crypto.randomUUID().replaceAll('-', '')
  return c.json({
    appId: 'wx0000000000000001',
    partnerId: 1900000109,
    prepayId: `wx_${tradeNo}`,
    timeStamp: Math.floor(Date.now() / 1000),
    nonceStr,
    sign: createHash('md5')
      .update(tradeNo + nonceStr)
      .digest('hex'),
    package: 'Sign=WXPay',
  })
})

/** WeChat has taken the money, and tells the old site. */
routes.post('/dev/wechat/app-payments', async (c) => {
  const { prepayid } = await readBody(c)
  needOpenTrade(readText(prepayid).replace(/^wx_/, '')).isPaid = true
  return c.json(success())
})
