import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { appAddress, openApp, signIn } from './openApp'
import { press } from './steps'

const readReport = (page: Page) => page.getByRole('article').innerText()

test('two people make their report by a link, and a stranger is refused', async () => {
  const sender = await openApp('pkg-paipan/couple/invite', { visitor: '13800000002' })
  await sender.getByRole('radio', { name: /沈砚秋 1984-09-23 06:40/, checked: true }).waitFor()
  await press(sender, '生成合盘邀请')
  const invitation = (await sender.getByText(/couple\/accept\?token=/).innerText()).replace(appAddress, '')
  await press(sender, '查看合盘状态')
  await sender.getByText('等待对方授权自己的八字盘').waitFor()

  // She is not signed in and has no chart yet; both are seen to without opening the link again.
  const partner = await openApp(invitation)
  await partner.getByText('沈砚秋 邀请你测两人合盘').waitFor()
  await press(partner, '去登录')
  await signIn(partner, '13800000003')
  await press(partner, '去排盘')
  await partner.getByRole('textbox', { name: '姓名' }).fill('林清和')
  await Promise.all([partner.waitForResponse(/\/paipan\/bazi$/), press(partner, '开始排盘')])
  await press(partner, '返回')
  await partner.getByRole('button', { name: '开始排盘' }).waitFor()
  await press(partner, '返回')
  await partner.getByRole('radio', { name: /林清和 1990-01-01 12:00/ }).waitFor()
  await press(partner, '授权合盘')
  const report = await readReport(partner)
  expect(report).toContain('契合总分')

  await press(sender, '刷新状态')
  expect(await readReport(sender)).toBe(report)

  const stranger = await openApp(invitation, { visitor: '13800000001' })
  await stranger.getByText('这次合盘已经授权完成').waitFor()
  await stranger.goto(partner.url())
  await stranger.getByText('这份合婚报告仅合盘双方可见').waitFor()
})
