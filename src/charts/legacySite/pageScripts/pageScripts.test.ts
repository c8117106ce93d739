import { beforeEach, expect, test, vi } from 'vitest'
import { legacyNavigationBridgeScript, legacyPreloadScript } from './pageScripts'

const site = 'https://www.paipan.example.com'
const assign = vi.fn()
const back = vi.fn()
const run = (script: string) =>
  new Function('location', 'history', script)(Object.assign(new URL(`${site}/bazi.php`), { assign }), {
    length: 2,
    back,
  })
const share = (fields: object) =>
  `vexo://legacy-share?payload=${encodeURIComponent(JSON.stringify({ kind: 'page', title: '', text: '', url: '', imageUrl: '', ...fields }))}`

window.webkit = { messageHandlers: { home: { postMessage: () => assign('its own') } } }
run(legacyPreloadScript)
run(legacyNavigationBridgeScript)
beforeEach(() => void vi.clearAllMocks())

test.each([
  ["webviewJS.payWX(' PP1 ')", 'vexo://legacy-payment?trade_no=PP1'],
  ["webviewJS.payWX('PP 1')", 'vexo://unsupported'],
  ["webviewJS.openUrl('open?url=%2Fp1.php%3Fid%3D1&x=1')", `${site}/p1.php?id=1`],
  ["webviewJS.openBrowser('https://paipan.example.com:x@other.host/')", undefined],
  ["webkit.messageHandlers.home.postMessage('')", 'its own'],
  [
    "webkit.messageHandlers.shareWX.postMessage([0, 0, '', '八字', '见 https://a.b'])",
    share({ title: '八字' }),
  ],
  ["webUni.postMessage({ action: 'SHARE', payload: { path: 'https://other.host/p1.php' } })", share({})],
  [`webviewJS.savePicture('${site}/a.png')`, share({ kind: 'save', imageUrl: `${site}/a.png` })],
  ['webUni.postMessage(null)', undefined],
  ["open('compass.php')", `${site}/compass.php`],
])('%s leads to %s', (call, url) => {
  run(`window.${call}`)
  expect(assign.mock.calls.flat()).toEqual(url ? [url] : [])
})

test.each([
  [20, 80, 40, 1],
  [20, 90, 60, 0],
  [30, 120, 0, 0],
  [innerWidth - 10, -80, 0, 1],
  [innerWidth - 10, 80, 0, 0],
])('a swipe from %i by %i, drifting %i, goes back %i times', (x, way, drift, times) => {
  const touch = (name: string, clientX: number, clientY: number) =>
    document.dispatchEvent(
      Object.assign(new Event(name), {
        touches: [{ clientX, clientY }],
        changedTouches: [{ clientX, clientY }],
      }),
    )
  touch('touchstart', x, 300)
  touch('touchend', x + way, 300 + drift)
  expect(back).toHaveBeenCalledTimes(times)
})
