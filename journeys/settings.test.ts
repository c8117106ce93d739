import type { Page, Route } from 'playwright-core'
import { expect, test } from 'vitest'
import { appAddress, openApp, signIn } from './openApp'
import { press } from './steps'

/** Asks for a code and reads it on the phone. */
async function receiveCode(page: Page, phone: string, scene: string): Promise<string> {
  await press(page, /^(获取|发送)验证码$/)
  await page.getByRole('button', { name: /秒后可重新获取/ }).waitFor()
  const answer = await page.request.get(new URL(`/api/v1/dev/sms/${phone}/${scene}`, appAddress).href)
  return (await answer.json()).data
}

test('a stranger reads both agreements to their ends, and finds the form as they left it', async () => {
  const page = await openApp('login')
  await page.getByRole('textbox', { name: '手机号' }).fill('13911112222')
  for (const [name, confirmed] of [
    ['《用户服务协议》', '您已确认阅读并同意本协议'],
    ['《隐私政策》', '确认阅读'],
  ]) {
    await press(page, name)
    await page.getByRole('button', { name: /请阅读完整内容/ }).waitFor()
    await press(page, '目录')
    await page.getByRole('dialog').getByRole('button').last().click()
    await press(page, '我已阅读并同意')
    await page.getByText(confirmed).waitFor()
    await page.goBack()
  }
  expect(await page.getByRole('textbox', { name: '手机号' }).inputValue()).toBe('13911112222')
})

test('somebody changes phone, payment password and password, and keeps their draft', async () => {
  const [oldPhone, newPhone] = ['13800000005', '13911113333']
  const page = await openApp('pkg-mine/settings/index', { visitor: oldPhone })
  const code = page.getByRole('textbox', { name: '短信验证码' })

  await press(page, /^修改手机号/)
  await code.fill(await receiveCode(page, oldPhone, 'change-phone-old'))
  await press(page, '下一步')
  await page.getByRole('textbox', { name: '新手机号' }).fill(newPhone)
  await code.fill(await receiveCode(page, newPhone, 'change-phone-new'))
  await page.route('**/auth/phone', (route) => route.fetch().then(() => route.abort())) // the answer is lost
  await press(page, '确认绑定')
  await page.getByRole('button', { name: '修改手机号 139****3333' }).waitFor()

  await press(page, '支付密码 未设置')
  const rightCode = await receiveCode(page, newPhone, 'RESET_PAY_PWD')
  async function setWith(smsCode: string) {
    await page.getByRole('textbox', { name: '验证码', exact: true }).fill(smsCode)
    await press(page, '下一步')
    await page.getByLabel('设置新支付密码').fill('802413')
    await page.getByLabel('再次确认新密码').fill('802413')
  }
  await setWith(rightCode === '000000' ? '111111' : '000000')
  await page.getByText('验证码错误或已过期').waitFor()
  await press(page, '重新输入验证码')
  await setWith(rightCode)
  await press(page, '完成')

  await press(page, '支付密码 已设置')
  await page.getByLabel('验证当前支付密码').fill('802413')
  await page.getByLabel('设置新支付密码').fill('713524')
  await page.route('**/payment-password/update', (route) => route.fetch().then(() => route.abort()), {
    times: 1,
  })
  await page.getByLabel('再次确认新密码').fill('713524')
  await page.locator('.pin .field-error').waitFor() // the answer is lost, and the old password is gone
  await page.getByLabel('再次确认新密码').fill('713524')
  await press(page, '完成')

  await page.evaluate(() => localStorage.setItem('draft:letter', '"未写完"'))
  await press(page, '修改密码')
  await page.getByPlaceholder('请输入当前登录密码').fill('modeng123')
  await page.getByPlaceholder('请设置新密码').fill('Modeng2026')
  await page.getByPlaceholder('请再次输入新密码').fill('Modeng2026')
  await page.route('**/auth/password', (route) => route.abort(), { times: 1 })
  await press(page, '确认修改')
  await page.getByText('未能确认是否修改成功').waitFor()
  await press(page, '确认修改')
  await page.getByRole('tab', { name: '密码登录' }).waitFor()
  expect(await page.evaluate(() => JSON.stringify({ ...localStorage }))).not.toMatch(
    /Modeng2026|modeng123|713524/,
  )
  await signIn(page, newPhone, 'Modeng2026')
  expect(await page.evaluate(() => localStorage.getItem('draft:letter'))).toBe('"未写完"')
})

test('somebody links and unlinks QQ, takes their data, asks for deletion and thinks again', async () => {
  const page = await openApp('pkg-mine/settings/index', { visitor: '13800000001' })
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write'])

  await press(page, '第三方账号')
  await press(page, '绑定QQ')
  await press(page, '解绑QQ')
  await press(page, '确认解绑')
  await page.getByText('QQ已解绑').waitFor()
  await press(page, '返回上一页')

  await press(page, /^导出我的数据/)
  await press(page, '生成并下载')
  await press(page, '知道了')
  const exported = JSON.parse(await page.evaluate(() => navigator.clipboard.readText()))
  expect(exported.data.profile.account[0].nickname).toBe('林砚')
  await press(page, '返回上一页')

  await press(page, '账号注销')
  await page.getByRole('checkbox', { name: /账号注销协议/ }).check()
  await press(page, '下一步')
  await page.getByRole('radio', { name: '通知太多' }).click()
  await press(page, '下一步')
  await page.getByPlaceholder('输入当前登录密码').fill('modeng123')
  await press(page, '确认注销')
  await page.getByPlaceholder('请输入确认注销').fill('确认注销')
  await page.getByRole('dialog').getByRole('button', { name: '确认注销' }).click()
  await page.getByText('注销申请已提交').waitFor()

  await press(page, '返回上一页')
  await press(page, '账号注销')
  await page.route('**/delete-account/revoke', (route) => route.abort(), { times: 1 })
  const lost = page.waitForEvent('requestfailed')
  await press(page, '撤销注销申请')
  await press(page, '确定撤销')
  await lost
  await press(page, '撤销注销申请')
  await press(page, '确定撤销')
  await press(page, '账号注销')
  await page.getByText('注销账号前请仔细阅读').waitFor()
})

test('an export that comes after its page was left does not take the clipboard', async () => {
  const page = await openApp('pkg-mine/settings/index', { visitor: '13800000002' })
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await press(page, /^导出我的数据/)
  const held = new Promise<Route>((hold) => void page.route('**/users/me/data-export', hold))
  await press(page, '生成并下载')
  await page.goBack()
  await page.getByText('把自己的数据，带在自己手里').waitFor({ state: 'detached' })
  await page.evaluate(() => navigator.clipboard.writeText('别处抄来的话'))

  await Promise.all([page.waitForEvent('requestfinished'), (await held).continue()])
  await press(page, '修改密码')
  await page.getByText('密码要求').waitFor()
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe('别处抄来的话')
})
