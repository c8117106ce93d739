import { refuseNext } from '@server/app'
import { practitionerId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { chartRuntime } from '@server/charts/legacyPaipan'
import { screen } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { currentPagePath } from '@/core/navigation/navigation'
import { storage } from '@/platform/storage'
import { fakeChildWebView } from '@/testing/fakeChildWebView'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'
import './ToolsPage.vue' // not loaded in the time of the first test

/** To find all roles of so long a page takes seconds. */
const press = async (label: string) => (await screen.findByLabelText(label)).click()

const tab = '/pages/paipan/index'

test('a tool is put among the favourites, opened from there and taken away again', async () => {
  await visit('/paipan')
  await press('管理常用工具')
  await press('太乙神数，未加入常用，按下可添加')
  await screen.findByLabelText('太乙神数，已加入常用，按下可移除')
  await press('从常用工具移除八字排盘')
  await press('完成常用工具管理')
  await press('打开常用工具太乙神数')
  await expect.poll(currentPagePath).toBe('/pkg-paipan/taiyi/index')
  expect(storage.get('vexo:tool-usage')).toEqual({ taiyi: 1 })
  expect(storage.get('vexo:tool-favorites')).not.toContain('bazi')
})

test('agents that do not answer leave the tools alone', async () => {
  refuseNext('GET /bots', new Refusal('服务繁忙'))
  await visit(tab)
  await press('智能体连接失败，重新加载')
  await screen.findByLabelText('古籍句读助手，经典研读，免费使用，开始学习')
})

test('the old tools are offered beside the new ones', async () => {
  fakeChildWebView()
  await visit(tab)
  await press('进入旧版排盘工具')
  await expect.poll(currentPagePath).toBe('/pkg-common/legacy-paipan/index')
})

test('in legacy mode the tab leads to the old web site, and coming back leads home', async () => {
  chartRuntime.records.mode = 'legacy'
  const view = fakeChildWebView()
  const stack = await visit(`${tab}?target=station&stationId=a%26b`)
  await expect.poll(currentPagePath).toBe('/pkg-common/legacy-paipan/index?target=station&stationId=a%26b')
  await expect.poll(() => view.url).toBe('https://www.paipan.example.com/vexoApp.php?station=a%26b')
  await stack.back()
  // The home page is large, and loaded here for the first time.
  await expect.poll(currentPagePath, { timeout: 15_000 }).toBe('/pages/index/index')
})

test('one’s own old charts need a session, and signing in leads back to them', async () => {
  chartRuntime.records.mode = 'legacy'
  await visit(`${tab}?target=account`)
  ;(await screen.findByRole('button', { name: '微信或手机号快捷进入' })).click()
  await expect.poll(currentPagePath).toBe('/pkg-auth/login/index?paipan=1')
  expect(storage.get('login:redirect')).toBe(`${tab}?target=account`)
})

test('without an answer the tab says so until a retry works', async () => {
  refuseNext('GET /legacy-paipan/runtime', new Refusal('服务繁忙'))
  await visit(tab)
  ;(await screen.findByRole('button', { name: '重新连接' })).click()
  await screen.findByLabelText('全部工具')
})

test('our own people see the new tools in legacy mode, others see no page', async () => {
  chartRuntime.records.mode = 'legacy'
  await visit(`${tab}?nativeQa=1`)
  await screen.findByText('页面不存在')
  signIn(practitionerId)
  await visit(`${tab}?nativeQa=1`)
  await screen.findByLabelText('全部工具')
})
