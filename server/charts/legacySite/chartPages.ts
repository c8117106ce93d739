import { html } from 'hono/html'
import { computeFourPillars, type PillarInfo, toTrueSolarClock } from '@/charts/calendar/fourPillars'
import { pillarKeys, pillarNames } from '@/charts/calendar/pillars'
import { getLifeStage, getTenGod, hiddenStems } from '@/charts/calendar/stemsBranches'
import type { WallClock } from '@/charts/calendar/wallClock'
import { twoDigits } from '@/core/format/twoDigits'
import { drawSitePage } from './layout'
import type { OldChart } from './oldCharts'

const price = '¥6.00'

const tellMoment = ({ year, month, day, hour, minute }: WallClock) =>
  `${year}年${month}月${day}日 ${twoDigits(hour)}:${twoDigits(minute)}`

const pillarsAt = ({ year, month, day, hour, minute }: WallClock) =>
  computeFourPillars(year, month, day, hour, minute)

/** Whoever is sent the link sees the pillars; what was bought is the owner's. */
export function drawChart({ id, name, birth, longitude, trade }: OldChart, isOwn: boolean) {
  const sunTime = longitude === undefined ? undefined : toTrueSolarClock(birth, longitude)
  const { day, hour } = pillarsAt(sunTime ?? birth)
  const pillars = { ...pillarsAt(birth), day, hour }
  const row = (label: string, tell: (pillar: PillarInfo) => string, look = '') =>
    html`<tr class="${look}"><th>${label}</th>${pillarKeys.map((key) => html`<td>${tell(pillars[key])}</td>`)}</tr>`
  const details = [
    row('十神', (pillar) => (pillar === day ? '日主' : getTenGod(day.gan, pillar.gan))),
    row('藏干', ({ zhi }) => hiddenStems[zhi].join('')),
    row('星运', ({ zhi }) => getLifeStage(day.gan, zhi)),
  ]
  return drawSitePage(
    `${name}的八字`,
    html`<p class="centre">公历 ${tellMoment(birth)}<br /><small>${sunTime ? `真太阳时 ${tellMoment(sunTime)}（东经 ${longitude}°）` : '按北京时间'}</small></p>
<div class="box"><table>
  <tr><th></th>${pillarKeys.map((key) => html`<th>${pillarNames[key]}</th>`)}</tr>
  ${row('天干', ({ gan }) => gan, 'glyphs')}${row('地支', ({ zhi }) => zhi, 'glyphs')}
  ${row('纳音', ({ nayin }) => nayin)}${row('空亡', ({ kong }) => kong.join(''))}
  ${isOwn && trade?.isPaid ? details : ''}
</table></div>
${isOwn && !trade?.isPaid ? html`<a class="button main" href="order.php?id=${id}">解锁十神详盘 ${price}</a>` : ''}
<p class="centre"><small>传统文化研习之用，不作决策依据</small></p>`,
  )
}

export const drawOrder = ({ id, name }: OldChart, { tradeNo, isPaid }: NonNullable<OldChart['trade']>) =>
  drawSitePage(
    '订单',
    html`<div class="box"><p>十神详盘 · ${name}</p><p>${price} · <b>${isPaid ? '已支付' : '待支付'}</b></p><p><small>订单号 ${tradeNo}</small></p></div>
${
  isPaid
    ? html`<a class="button main" href="app_p1.php?id=${id}">查看详盘</a>`
    : html`<button class="main" onclick="webUni.postMessage({ data: { action: 'pay', payload: { trade_no: '${tradeNo}' } } })">微信支付</button>
<a class="button" id="refresh" href="order.php?id=${id}">刷新订单</a>
<script>function resumeUpdate() { refresh.click() }</script>`
}`,
  )

export const drawOwnCharts = (charts: OldChart[]) =>
  drawSitePage(
    '我的排盘',
    html`<div class="box">${charts.map(
      ({ id, name, birth, trade }) =>
        html`<a class="tool" href="app_p1.php?id=${id}"><i>${[...name][0]}</i><span><b>${name}</b><small>${tellMoment(birth)}${trade?.isPaid ? ' · 已购详盘' : ''}</small></span></a>`,
    )}${charts.length ? '' : html`<p>还没有排过盘。</p>`}</div>
<a class="button" href="bazi.php">排一个盘</a>`,
  )

export const drawSignIn = () =>
  drawSitePage(
    '请先登录',
    html`<p class="centre">登录后可查看排盘记录与订单。</p><button class="main" onclick="webviewJS.mobileLogin()">登录</button>`,
  )

export const drawMissingChart = () =>
  drawSitePage('墨灯排盘', html`<p class="centre">这份排盘已删除，或不属于当前账号。</p>`)
