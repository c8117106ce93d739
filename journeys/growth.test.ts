import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { appAddress, openApp, signIn } from './openApp'
import { scan } from './scan'
import { press, see } from './steps'

const api = (call: string) => new URL(`/api/v1${call}`, appAddress).href

/** The address in the app that the copied link leads to. */
async function copyLink(page: Page, button: string): Promise<string> {
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await press(page, button)
  await see(page, /链接已复制/)
  return (await page.evaluate(() => navigator.clipboard.readText())).replace(/^.*\/h5\//, '')
}

test('a new name and picture show on the tab, and on the growth card that a visitor opens by its link', async () => {
  const page = await openApp('pages/profile/index', { visitor: '13800000001' })
  await press(page, '编辑个人资料')
  await page.getByLabel('昵称').fill('林间砚')
  await press(page, '点击更换头像')
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), press(page, '从相册选择')])
  await chooser.setFiles({ name: 'me.png', mimeType: 'image/png', buffer: await page.screenshot() })
  await see(page, '头像上传完成，请保存')
  await press(page, '保存')
  await page.getByRole('heading', { name: /林间砚/ }).waitFor()
  await page.getByRole('button', { name: '编辑个人资料' }).locator('img[src*="upload"]').waitFor()

  await page.goto(`${appAddress}pkg-mine/achievements/index`)
  await press(page, '今日打卡')
  await see(page, '今日已学 ✓')
  await press(page, '登堂')
  await see(page, '佩戴中 · 点击卸下')
  await press(page, '分享登堂')
  await page.getByRole('img', { name: /^登堂/ }).waitFor()

  const visitor = await openApp(await copyLink(page, '复制分享链接'), { visitor: 'guest' })
  await see(visitor, '林间砚 获得了称号')
  await see(visitor, '『登堂』')
  await visitor.locator('main img[src*="upload"]').waitFor()
})

test('a friend signs up by an invitation, and another becomes a disciple by a link and graduates', async () => {
  const host = await openApp('pkg-profile/invite/index', { visitor: '13800000007' })
  await see(host, '还没有邀请记录')
  const friend = await openApp(await copyLink(host, '复制邀请链接'), { visitor: 'guest' })
  await friend.waitForFunction(() => JSON.stringify(localStorage).includes('temp_referrer'))
  await friend.goto(`${appAddress}pkg-auth/login/index`)
  await friend.getByRole('tab', { name: '验证码登录' }).click()
  await friend.getByRole('textbox', { name: '手机号' }).fill('13900003333')
  await friend.getByRole('checkbox').check()
  await Promise.all([friend.waitForResponse('**/sms/send'), press(friend, '获取验证码')])
  const { data: code } = await (await friend.request.get(api('/dev/sms/13900003333/login'))).json()
  await friend.getByRole('textbox', { name: /验证码/ }).fill(code)
  await Promise.all([friend.waitForResponse('**/login/sms'), press(friend, /^登录/)])
  await host.reload()
  await see(host, '墨**')

  await host.goto(`${appAddress}pkg-mine/mentorship/index`)
  await press(host, '发起招徒')
  const disciple = await openApp(await copyLink(host, '复制招徒链接'), { visitor: 'guest' })
  await see(disciple, '苏晚晴 邀你拜师')
  await press(disciple, '去登录')
  await signIn(disciple, '13800000005')
  await press(disciple, '拜师')
  await see(disciple, /拜师于 \d/)
  await host.reload()
  await see(host, '温知夏')
  await see(host, '修习中')
  await press(disciple, '申请出师')
  await see(disciple, '学成出师')
  await press(disciple, '收下这份荣誉')
  await see(disciple, '我还没有师父')
})

test('on a term day one takes part, and keeps the card', async () => {
  const page = await openApp('pkg-solar-term/index/index', { visitor: '13800000005' })
  await page.request.post(api('/dev/term-day'), { form: { answer: 'on' } })
  await page.reload()
  await press(page, '参与今日节气')
  await page.getByRole('img', { name: /1 \/ 24/ }).waitFor()
  const [download] = await Promise.all([page.waitForEvent('download'), press(page, '保存到相册')])
  expect(await scan(page, await download.path())).toContain('pkg-solar-term/index/index')
  await page.reload()
  await see(page, '✓ 今日已参与')
})
