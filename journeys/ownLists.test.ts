import type { Page } from 'playwright-core'
import { test } from 'vitest'
import { appAddress, openApp } from './openApp'
import { press, see } from './steps'

const title = /^冬至：最长的夜/
const said = '读完去煮了一锅赤豆粥。'
const row = (page: Page, name: RegExp) => page.getByRole('link', { name })

async function send(page: Page, call: string, act: () => Promise<void>) {
  await Promise.all([
    page.waitForResponse((answer) => answer.request().method() === 'POST' && answer.url().endsWith(call)),
    act(),
  ])
}

test('what a person likes, keeps, reads, says and drafts is found in their lists, and removed there', async () => {
  const page = await openApp('pkg-circle/articles/detail?id=2001', { visitor: '13800000001' })
  const open = (list: string) => page.goto(`${appAddress}pkg-mine/${list}/index`)
  const reaction = (name: string) =>
    page.locator('.reactions').getByRole('button', { name, exact: true }).click()
  await send(page, '/like', () => reaction('点赞'))
  await send(page, '/collect', () => reaction('收藏'))
  await reaction('写评论')
  await page.getByRole('textbox', { name: '写评论' }).fill(said)
  await send(page, '/comment', () => press(page, '发送'))

  await open('likes')
  await press(page, /^取消点赞：冬至：/)
  await row(page, title).waitFor({ state: 'detached' })

  await open('favorites')
  await press(page, /^取消收藏：冬至：/)
  await press(page, '确认')
  await row(page, title).waitFor({ state: 'detached' })

  await open('my-comments')
  await page.getByText(said).click()
  await press(page, '删除评论')
  await page.getByText(said).waitFor({ state: 'detached' })

  await open('browse-history')
  await row(page, title).click()
  await page.waitForURL(/articles\/detail\?id=2001/)
  await page.locator('.reactions').getByRole('button', { name: '点赞', pressed: false }).waitFor()
  await page.goBack()
  await press(page, '清空')
  await press(page, '确认清空')
  await see(page, '暂无浏览历史')

  await open('drafts')
  await row(page, /^继续写：读完一遍/).click()
  await page.waitForURL(/editor\?draftId=2102/)
  await open('drafts')
  await press(page, /^删除草稿：读完一遍/)
  await press(page, '确认')
  await see(page, '还没有草稿')
})
