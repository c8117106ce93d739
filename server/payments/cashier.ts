import { Refusal } from '@server/base/answers'
import { Hono } from 'hono'
import { html } from 'hono/html'
import { type ChannelPayment, channelPayments, charge, describePayer, findPayable } from './payments'

/**
 * Plays WeChat and Alipay in development and in the tests: a page that lists what waits to be paid, at
 * /api/v1/dev/cashier.
 */
export const routes = new Hono()

/** How the person, and then the channel, behaves. */
const answers: Record<string, { label: string; act: (payment: ChannelPayment) => void }> = {
  pay: { label: '付款', act: (payment) => charge(payment) },
  late: { label: '付款，一分钟后才通知', act: (payment) => charge(payment, 60_000) },
  silent: { label: '付款，永不通知', act: (payment) => charge(payment, Infinity) },
  refuse: {
    label: '拒绝付款',
    act: (payment) => {
      payment.state = 'REFUSED'
    },
  },
}

const channelNames = { WECHAT: '微信支付', HUIFU: '支付宝' }

routes.get('/dev/cashier', (c) => {
  const asked = c.req.query('ticket')
  const waiting = channelPayments.records.filter(
    (payment) =>
      payment.state === 'WAITING' && findPayable(payment).isOpen && (!asked || payment.ticket === asked),
  )
  return c.html(html`<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8" />
<meta name="viewport" content="width=device-width" />
<title>开发收银台</title>
<style>
  body { max-width: 26em; margin: 0 auto; padding: 24px 16px; font: 15px/1.6 sans-serif; color: #2c2c2c; background: #faf8f5 }
  h1 { font: 700 20px/1.4 serif }
  article { margin: 16px 0; padding: 16px; background: #fff; border: 1px solid #e8e3db; border-radius: 10px }
  b { font-size: 24px }
  button { display: block; width: 100%; height: 44px; margin-top: 8px; font: inherit; background: #fff; border: 1px solid #d8d0c3; border-radius: 22px }
  button:first-of-type { color: #fff; background: #c41e3a; border-color: #c41e3a }
</style>
<h1>开发收银台</h1>
<p>在这里扮演微信与支付宝，不会扣真钱。</p>
${waiting.length ? '' : html`<p>没有待付款的订单。</p>`}
${waiting.reverse().map((payment) => {
  const { title, amount } = findPayable(payment)
  return html`<article data-order="${payment.refId}">
  ${channelNames[payment.channel]} · ${describePayer(payment)}<br />${title}<br /><b>¥${amount.toFixed(2)}</b>
  <form method="post" action="cashier/${payment.ticket}">
    ${Object.entries(answers).map(([name, { label }]) => html`<button name="answer" value="${name}">${label}</button>`)}
  </form>
</article>`
})}
</html>`)
})

routes.post('/dev/cashier/:ticket', async (c) => {
  const payment = channelPayments.records.find(({ ticket }) => ticket === c.req.param('ticket'))
  const { answer } = await c.req.parseBody()
  if (!payment || typeof answer !== 'string' || !Object.hasOwn(answers, answer))
    throw new Refusal('支付单不存在', 404, 404)
  answers[answer].act(payment)
  return c.html(html`<!doctype html><meta charset="utf-8" /><title>开发收银台</title>
<p style="font: 18px/2 sans-serif; text-align: center">已${answers[answer].label}，请回到墨灯国学。</p>`)
})
