import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { keepAlipayShut, payAtCashier } from './cashier'
import { appAddress, openApp, openPage, signIn } from './openApp'
import { see } from './steps'

const press = (page: Page, name: string | RegExp, role: 'button' | 'radio' | 'tab' | 'link' = 'button') =>
  page.getByRole(role, { name }).first().click()
const seePlaying = (page: Page, file: string) =>
  page.waitForFunction((file) => {
    const films = document.querySelectorAll('video')
    return (
      films.length === 1 &&
      films[0].src.includes(file) &&
      films[0].currentTime > 0.2 &&
      films[0].style.opacity === '1'
    )
  }, file)

async function swipeUp(page: Page) {
  await page.mouse.move(150, 400)
  await page.mouse.down()
  await page.mouse.move(150, 120, { steps: 3 })
  await page.mouse.up()
}

async function chooseFile(page: Page, file: string) {
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), press(page, /^选择视频/)])
  await chooser.setFiles(file)
}

test('a person swipes, likes, comments, follows and buys, and the creator has a share in it', async () => {
  const page = await openApp('pkg-video/list/index', { visitor: '13800000001' })
  await press(page, /播放短视频：炭火煮雪水/, 'link')
  await seePlaying(page, 'threeBoils')
  await swipeUp(page)
  await seePlaying(page, 'blessing')

  await page.mouse.move(150, 200)
  await page.mouse.down()
  await page.waitForFunction(() => document.querySelector('video')?.playbackRate === 2)
  await page.mouse.up()
  await page.waitForFunction(() => document.querySelector('video')?.playbackRate === 1)

  await press(page, '点赞，1046')
  await page.getByRole('button', { name: '点赞，1047', pressed: true }).waitFor()
  await press(page, '关注')
  await see(page, '已关注')
  await press(page, '评论，1')
  await see(page, '红纸不吃墨')
  await page.getByRole('textbox', { name: '写评论' }).fill('今年自己写一张。')
  await Promise.all([page.waitForResponse('**/comment'), press(page, '发送')])
  await page.reload()
  await page.getByRole('button', { name: '点赞，1047', pressed: true }).waitFor()
  await page.getByRole('button', { name: '评论，2' }).waitFor()

  await press(page, /朱砂抄经套装/)
  await press(page, '加入购物车')
  await page.keyboard.press('Escape')
  await press(page, '购物车，1 件')
  await press(page, '去结算')
  await keepAlipayShut(page)
  await Promise.all([page.waitForResponse(/\/huifu\/pay$|\/mini-program-link$/), press(page, /提交订单/)])
  await payAtCashier(page, '付款')
  await page.waitForURL(/pkg-order\/detail|pay-success/)

  const creator = await openApp('pkg-video/creator/earnings-history/index', { visitor: '13800000008' })
  await press(creator, '带货订单', 'tab')
  await creator.getByText('我的分成').nth(5).waitFor()
})

test('a visitor who is sent to sign in comes back to the goods and the comment', async () => {
  const page = await openApp('pkg-video/detail/index?id=3008')
  await press(page, '评论，3')
  await page.getByRole('textbox', { name: '写评论' }).fill('明天开始画。')
  await press(page, '关闭评论')
  await press(page, /节气手账/)
  await press(page, '加入购物车')
  await page.keyboard.press('Escape')
  await press(page, '购物车，1 件')
  await press(page, '去结算')
  await signIn(page)

  await press(page, '评论，3')
  expect(await page.getByRole('textbox', { name: '写评论' }).inputValue()).toBe('明天开始画。')
  await press(page, '关闭评论')
  await press(page, '购物车，1 件')
  await press(page, '去结算')
  await page.getByRole('button', { name: /提交订单/ }).waitFor()
})

test('a creator gets a grant, uploads, is seen by another member, edits and reads the figures', async () => {
  const page = await openApp('pkg-video/publish/index?circleId=101', { visitor: '13800000002' })
  await see(page, '子平命理研习社')
  await press(page, '全平台', 'tab')
  await press(page, '提交授权申请')
  await see(page, '等待审核结果')
  await page.request.post(new URL('/api/v1/dev/desk/video-grant-101', appAddress).href, {
    form: { answer: 'approve' },
  })
  await press(page, '先发到圈内')
  await press(page, '全平台', 'tab')
  await page.getByRole('tab', { name: '全平台', selected: true }).waitFor()

  await page.getByRole('textbox', { name: '标题' }).fill('掌上排六合')
  await chooseFile(page, 'package.json')
  await see(page, '无法读取这个视频')
  await chooseFile(page, 'server/video/films/sixUnions.mp4')
  await see(page, '00:12')
  await page.route('**/upload/video', (route) => route.abort(), { times: 2 }) // one that is cut begins again once
  await press(page, /^发布$/)
  await see(page, /网络/)
  await press(page, /^发布$/)
  await page.getByRole('link', { name: '播放短视频：掌上排六合' }).waitFor()

  const other = await openApp('pkg-video/list/index', { visitor: '13800000001' })
  const card = other.getByRole('link', { name: '播放短视频：掌上排六合' })
  await card.locator('img[src*="/uploads/"].loaded').waitFor()
  await card.click()
  await seePlaying(other, '/uploads/')
  await press(other, '点赞，0')
  await other.getByRole('button', { name: '点赞，1' }).waitFor()

  await openPage(page, '/pkg-video/creator/index')
  await press(page, '编辑')
  await see(page, '00:12')
  await page.getByRole('textbox', { name: '标题' }).fill('掌上排六合（重录）')
  await press(page, '保存')
  const work = page.getByRole('article', { name: '掌上排六合（重录）' })
  await work.waitFor()
  await see(page, '我的作品（2）')
  expect(await work.locator('[title]').allInnerTexts()).toEqual(['1', '1', '0'])
})
