import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { appAddress, openApp, openPage } from './openApp'
import { press } from './steps'

const idOf = (phone: string) => `0b6f3d52-8c1e-4a57-9d34-5e2a7c90b1${phone.slice(-2)}`
const [newcomer, physician] = ['13800000004', '13800000009']

const top = (page: Page) => page.locator('.page:visible').last()
const bubble = (page: Page, text: string) => top(page).getByRole('log').getByText(text, { exact: true })

async function say(page: Page, text: string) {
  await top(page).locator('textarea').fill(text)
  await press(page, '发送')
  await bubble(page, text).waitFor()
}

test('strangers greet, become friends, write and show, meet in a group, and part', async () => {
  const [guest, host] = await Promise.all([
    openApp(`pkg-circle/user/profile?id=${idOf(physician)}`, { visitor: newcomer }),
    openApp('pkg-im/im/conversations/index', { visitor: physician }),
  ])
  await host.getByText('暂无消息').waitFor()

  // One greeting, and then the field waits for the answer.
  await press(guest, '发私信')
  await say(guest, '叶老师好，<i>冬至</i>该吃什么？')
  await guest.getByText('招呼已送到').waitFor()
  expect(await guest.getByPlaceholder('等待对方回复...').isDisabled()).toBe(true)
  await guest.getByRole('img', { name: '已发送' }).waitFor()
  await host.getByRole('img', { name: '共 1 条未读' }).waitFor()
  await host.getByRole('link', { name: /^墨友0004，叶老师好，<i>冬至/ }).click()
  await guest.getByRole('img', { name: '已读' }).waitFor()
  await say(host, '家常饭，早些睡。')
  await bubble(guest, '家常饭，早些睡。').waitFor()

  await openPage(guest, '/pkg-im/im/add-friend/index')
  await guest.getByPlaceholder('输入对方账号 / 墨灯号').fill(physician)
  await press(guest, '添加')
  await expect.poll(() => top(guest).getByRole('textbox').inputValue()).toBe('')
  await openPage(host, '/pkg-im/im/friend-requests/index')
  await press(host, '同意墨友0004')
  await host.getByText('已处理 (1)').waitFor()
  await press(host, '返回上一页')
  await openPage(guest, '/pkg-im/im/contacts/index')
  await press(guest, '叶半夏')
  await press(guest, '发消息')

  // Friends send pictures. The sender sees theirs once.
  await press(guest, '更多输入方式')
  const chooser = guest.waitForEvent('filechooser')
  await press(guest, '相册')
  await (await chooser).setFiles({
    name: 'soup.png',
    mimeType: 'image/png',
    buffer: await guest.screenshot(),
  })
  await top(host).getByRole('button', { name: '查看图片' }).locator('img').waitFor()
  await expect.poll(() => top(guest).getByRole('img', { name: '已读' }).count()).toBe(2)
  expect(await top(guest).getByRole('button', { name: '查看图片' }).count()).toBe(1)

  // What is said while the line is down comes when it is back, and what could not be sent is still in the field.
  await guest.context().setOffline(true)
  await top(guest).locator('textarea').fill('信号不好')
  await press(guest, '发送')
  await expect.poll(() => top(guest).locator('textarea').inputValue()).toBe('信号不好')
  await say(host, '汤不错。')
  await guest.context().setOffline(false)
  await bubble(guest, '汤不错。').waitFor()
  await guest.reload()
  await press(guest, '发送')
  await bubble(host, '信号不好').waitFor()

  // A circle's group is open to who joins the circle.
  await openPage(guest, '/pkg-circle/circles/preview?id=109')
  await press(guest, /加入/)
  await guest.locator('[data-path="pkg-circle/circles/detail"]').waitFor()
  for (const page of [guest, host]) {
    await openPage(page, '/pkg-im/im/group-list/index')
    await page.getByRole('link', { name: /^节气养生/ }).click()
  }
  await guest.getByPlaceholder('发送消息...').fill('请教@')
  await press(guest, /^陆知白/)
  await guest.keyboard.insertText('数九从哪天算起？')
  await press(guest, '发送')
  await bubble(host, '请教@陆知白 数九从哪天算起？').waitFor()
  await say(host, '从冬至。')
  await top(guest).getByText('叶半夏（群主）').waitFor()

  for (const [page, other] of [
    [guest, physician],
    [host, newcomer],
  ] as const) {
    await openPage(page, `/pkg-im/im/chat/index?id=${idOf(other)}`)
    await top(page).getByPlaceholder('输入消息...').waitFor()
  }
  for (const name of ['更多操作', '加入黑名单', '确认']) await press(host, name)
  await top(host).getByPlaceholder('已加入黑名单').waitFor()
  await guest.reload() // in place of waiting for the page's next round
  await guest.getByText('对方暂不接收你的私信').waitFor()
  expect(await top(guest).locator('textarea').isDisabled()).toBe(true)
})

test('without the chat service two people write through the server’s own store', async () => {
  await fetch(new URL('/api/v1/dev/im/FALLBACK', appAddress))
  const [reader, poet] = await Promise.all([
    openApp(`pkg-im/im/chat/index?id=${idOf('07')}`, { visitor: '13800000001' }),
    openApp('pkg-im/im/conversations/index', { visitor: '13800000007' }),
  ])
  await say(reader, '过片改好了。')
  await poet.getByRole('link', { name: '林砚，过片改好了。' }).click()
  await say(poet, '发来看看。')
  await bubble(reader, '发来看看。').waitFor()
  expect(await reader.getByRole('img', { name: '已发送' }).count()).toBe(0)
})
