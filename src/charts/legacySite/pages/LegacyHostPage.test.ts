import { oldCharts } from '@server/charts/legacySite/oldCharts'
import { screen } from '@testing-library/dom'
import { expect, onTestFinished, test, vi } from 'vitest'
import { handOverLegacyChartEntry } from '@/charts/legacyCharts'
import { currentPagePath } from '@/core/navigation/navigation'
import { clearSession } from '@/core/session/session'
import { appHidden, appShown } from '@/platform/appVisibility'
import { setPaymentProviders } from '@/platform/payments'
import { setNativeSharing } from '@/platform/sharing'
import { storage } from '@/platform/storage'
import { fakeChildWebView } from '@/testing/fakeChildWebView'
import { press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

const host = '/pkg-common/legacy-paipan/index'
const site = 'https://www.paipan.example.com'
const pay = 'vexo://legacy-payment?trade_no=PP1'

async function openSite(url = `${site}/app_p1.php?id=1001`) {
  const view = fakeChildWebView()
  await visit(host)
  await expect.poll(() => view.url).toContain('vexoApp.php')
  view.arrive(url)
  return {
    view,
    ran: (name: string) => view.scripts.filter((script) => script.length < 200 && script.includes(name)),
  }
}

/** WeChat stays in front until the test answers for it. */
function holdWechatPay() {
  oldCharts.records[0].trade = { tradeNo: 'PP1', isPaid: false }
  const answers: (() => void)[] = []
  setPaymentProviders([
    { id: 'wxpay', requestPayment: () => new Promise<void>((paid) => answers.push(paid)) },
  ])
  onTestFinished(() => setPaymentProviders([]))
  return answers
}

const turnPhone = (alpha: number) => {
  for (const name of ['deviceorientation', 'deviceorientationabsolute'])
    dispatchEvent(Object.assign(new Event(name), { absolute: true, alpha }))
}

test.each([
  ['a station without its id', '?target=station', undefined, '分站入口缺少标识，请返回原分站重试'],
  ['an address without https', '', 'http://paipan.example.com/', '排盘工具地址未正确配置'],
])('%s opens nothing', async (_, query, url, text) => {
  const view = fakeChildWebView()
  if (url) handOverLegacyChartEntry({ mode: 'legacy', url }, { target: 'tool', stationId: '' })
  await visit(host + query)
  await screen.findByText(text)
  expect(view.url).toBe('')
})

test('an entry handed over for another target is not used, and one’s own charts ask to sign in', async () => {
  handOverLegacyChartEntry({ mode: 'legacy', url: `${site}/` }, { target: 'tool', stationId: '' })
  await visit(`${host}?target=account`)
  await press('微信或手机号快捷进入')
  await expect.poll(currentPagePath).toBe('/pkg-auth/login/index?paipan=1')
  expect(storage.get('login:redirect')).toBe(`${host}?target=account`)
})

test('a view that fails is closed and no longer heard, and a retry opens another', async () => {
  const answers = holdWechatPay()
  const { view } = await openSite()
  const closed = view.getListeners()
  view.fail()
  expect(view.url).toBe('')
  await press('重试')
  await expect.poll(() => view.url).toContain('vexoApp.php')

  closed.intercept?.('vexo://legacy-payment?trade_no=PP2')
  closed.onError()
  view.send(pay)
  await expect.poll(() => answers.length).toBe(1)
  answers[0]()
  await screen.findByText('已返回排盘，正在由旧系统确认支付结果')
})

test('the site is entered anew when its visitor signs out', async () => {
  signIn()
  const { view } = await openSite()
  clearSession()
  await expect.poll(() => view.url).toBe(`${site}/vexoApp.php`)
  expect(view.isShown).toBe(false)
})

test('a foreign document is neither shown nor served', async () => {
  const locate = vi.fn()
  vi.spyOn(navigator, 'geolocation', 'get').mockReturnValue({ getCurrentPosition: locate } as never)
  const requests = vi.spyOn(globalThis, 'fetch')
  holdWechatPay()
  const { view } = await openSite('https://paipan.example.com:x@other.host/')
  for (const action of [
    pay,
    'vexo://location',
    'vexo://compass-start',
    'vexo://constructor',
    'vexo://unsupported',
  ])
    view.send(action)
  turnPhone(90)
  await screen.findByText('该功能暂不支持')
  expect(view).toMatchObject({ isShown: false, scripts: [] })
  expect(locate).not.toHaveBeenCalled()
  expect(String(requests.mock.calls)).not.toContain('getTrade')
})

test('two taps start one payment, whose outcome waits until the person is back', async () => {
  const answers = holdWechatPay()
  const { view, ran } = await openSite()
  view.send(`${pay}&amount=1`)
  await screen.findByText('旧排盘订单无效，请返回订单页重新操作')
  view.send(pay)
  view.send(pay)
  await expect.poll(() => answers.length).toBe(1)
  appHidden.emit()
  answers[0]()
  await new Promise((next) => setTimeout(next))
  expect(ran('resumeUpdate')).toEqual([])
  appShown.emit()
  await screen.findByText('已返回排盘，正在由旧系统确认支付结果')
  expect([ran('resumeUpdate').length, answers.length]).toEqual([1, 1])
})

test('what comes late does not reach the next document, even at the same address', async () => {
  let found: PositionCallback | undefined
  const getCurrentPosition = (tell: PositionCallback) => (found = tell)
  vi.spyOn(navigator, 'geolocation', 'get').mockReturnValue({ getCurrentPosition } as never)
  const answers = holdWechatPay()
  const { view, ran } = await openSite()
  for (const action of [pay, 'vexo://location', 'vexo://compass-start']) view.send(action)
  await expect.poll(() => answers.length).toBe(1)
  view.arrive(view.url)
  answers[0]()
  found?.({ coords: { latitude: 30, longitude: 120 } } as GeolocationPosition)
  turnPhone(90)
  await new Promise((next) => setTimeout(next))
  expect(ran('window.')).toEqual([])
})

test('the compass rests behind another app and goes on by itself', async () => {
  const { view, ran } = await openSite()
  view.send('vexo://compass-start')
  appHidden.emit()
  turnPhone(10)
  appShown.emit()
  await vi.waitFor(() => {
    turnPhone(90)
    expect(ran('compassChange')[0]).toContain('compassChange(270)')
  })
})

test('coming back from a WeChat that never answers frees the next share', async () => {
  const shareToWeChat = vi.fn(() => new Promise<void>(() => {}))
  setNativeSharing({ shareToWeChat })
  onTestFinished(() => setNativeSharing({}))
  const { view } = await openSite()
  const share = (kind: string) =>
    view.send(`vexo://legacy-share?payload=${encodeURIComponent(`{"kind":"${kind}"}`)}`)
  share('page')
  await press('朋友圈')
  await expect
    .poll(() => shareToWeChat.mock.calls)
    .toMatchObject([['WXSceneTimeline', { href: `${site}/p1.php?id=1001` }]])
  appHidden.emit()
  appShown.emit()
  await new Promise((next) => setTimeout(next))
  share('save')
  await screen.findByText('将这张海报保存到手机相册？')
  await press('取消')
})
