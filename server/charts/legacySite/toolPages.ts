import { html, raw } from 'hono/html'
import { drawSitePage } from './layout'

// These pages were written for an older shell, and call it as they did then: webviewJS, webkit and webUni.

export const drawToolList = () =>
  drawSitePage(
    '墨灯排盘',
    html`<p class="centre"><small>旧版 · 原有的排盘记录与订单都在这里</small></p>
<div class="box">
  <a class="tool" href="bazi.php"><i>命</i><span><b>八字排盘</b><small>四柱、纳音，可按真太阳时</small></span></a>
  <a class="tool" href="compass.php" target="_blank"><i>向</i><span><b>电子罗盘</b><small>二十四山，随手机转动</small></span></a>
  <a class="tool" href="my.php"><i>录</i><span><b>我的排盘</b><small>排过的盘，买过的详盘</small></span></a>
</div>
<p class="centre"><small><a href="https://links.example.org/">友情链接</a></small></p>
<nav>
  <a href="bazi.php">排盘</a><a href="my.php">记录</a>
  <a href="#" onclick="webviewJS.serviceWX(); return false">客服</a>
  <a href="#" onclick="webviewJS.shareWX(0, 0, '', document.title, ''); return false">分享</a>
</nav>`,
  )

export const drawBirthForm = (fault = '') =>
  drawSitePage(
    '八字排盘',
    html`${fault && html`<p role="alert">${fault}</p>`}
<form method="post" action="bazi.php">
  <div class="box">
    <label>姓名<input name="name" maxlength="12" placeholder="可不填" /></label>
    <label>出生时间<input name="birth" type="datetime-local" value="1990-01-01T12:00" required /></label>
    <label>出生地经度<input name="longitude" inputmode="decimal" placeholder="不填则按北京时间" /></label>
  </div>
  <button type="button" onclick="webkit.messageHandlers.location.postMessage('')">使用当前位置</button>
  <button class="main">开始排盘</button>
</form>
<script>
  function setLocation(latitude, longitude) { document.forms[0].longitude.value = longitude.toFixed(2) }
</script>`,
  )

const mountains = '子癸丑艮寅甲卯乙辰巽巳丙午丁未坤申庚酉辛戌乾亥壬'

const ring = [...mountains].map(
  (name, index) => `<g transform="rotate(${index * 15})">
  <text y="-116" fill="${index % 6 ? '#2c2c2c' : '#7d2a25'}">${name}</text>
  <path d="M0-100V-146" transform="rotate(7.5)" stroke="#e6d7ba" />
</g>`,
)

export const drawCompass = () =>
  drawSitePage(
    '电子罗盘',
    html`<h2 class="centre" id="reading">请将手机放平</h2>
<p><svg viewBox="-160 -160 320 320" font-size="18" text-anchor="middle" aria-hidden="true">
  <g id="plate">
    <circle r="146" fill="#fff" stroke="#c9a96e" stroke-width="3" /><circle r="100" fill="#f8f2e6" stroke="#c9a96e" />
    ${raw(ring.join(''))}
    <path d="M0-70 7 0H-7z" fill="#38312b" /><path d="M0 70 7 0H-7z" fill="#7d2a25" />
  </g>
  <path d="M0-158V158M-158 0H158" stroke="#c41e3a" stroke-width=".6" />
</svg></p>
<a class="button" href="guide.php?mod=index&act=vexo">返回工具列表</a>
<script>
  function compassChange(heading) {
    const facing = Math.round(heading / 15) % 24
    plate.setAttribute('transform', 'rotate(' + -heading + ')')
    reading.textContent = '坐' + '${mountains}'[(facing + 12) % 24] + '向' + '${mountains}'[facing] + ' ' + Math.round(heading) + '°'
  }
</script>`,
  )
