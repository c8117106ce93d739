import { expect, test } from 'vitest'
import { openApp, signIn } from './openApp'

test('a shared link asks a stranger to sign in, then opens its page for good', async () => {
  const page = await openApp('pkg-circle/circles/my-join-requests')
  await page.getByRole('button', { name: '立即注册' }).click()
  await page.getByRole('heading', { name: '注册账号' }).waitFor()
  await page.goBack()
  await signIn(page)
  await page.getByRole('heading', { name: '我的加入申请' }).waitFor()
  await page.reload()
  await page.getByRole('button', { name: '进入圈子' }).click()
  await expect.poll(() => page.url()).toContain('/circles/detail')
  await page.goBack()
  await page.getByRole('heading', { name: '我的加入申请' }).waitFor()

  await page.evaluate(() => localStorage.clear())
  await page.reload()
  await page.getByRole('tab', { name: '密码登录' }).waitFor()
})

test('WeChat sends people back to the page that they came from', async () => {
  const page = await openApp()
  await page.evaluate(() => localStorage.setItem('wechat:state', '"wxlogin.7"'))
  const callback = new URL('wechat-callback.html?code=abc&state=wxlogin.7', page.url().replace(/h5.*/, 'h5/'))
  await page.goto(callback.href)
  await expect.poll(() => page.url()).toContain('/h5/pkg-auth/login/index?wx_login=1&code=abc')
})
