import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openApp, signIn } from './openApp'

const tap = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).last().click()

/** 梅花易数 has three short chapters. */
async function readToTheEnd(page: Page): Promise<void> {
  for (const way of ['去阅读', '下一章', '下一章']) {
    const saved = page.waitForResponse(
      (answer) => answer.request().method() === 'PUT' && answer.url().includes('/progress/'),
    )
    await tap(page, way)
    await saved
  }
  await page.goBack()
}

test('three friends who meet by the link finish a book together', async () => {
  const leader = await openApp('pkg-classics/detail/index?id=4021', { visitor: '13800000007' })
  await leader.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await tap(leader, /发起共读拼团/)
  await leader.getByRole('button', { name: '发起共读', exact: true }).click()
  await tap(leader, '查看共读进度')
  await tap(leader, '分享招募补人')
  await leader.getByText('链接已复制，发给好友').waitFor()
  const invitation = (await leader.evaluate(() => navigator.clipboard.readText())).split('/h5/')[1]

  const first = await openApp(invitation, { visitor: '13800000008' })
  await first.getByText('苏晚晴 邀你共读').waitFor()
  await tap(first, '加入共读')
  await first.getByText('已 2 / 成团需 3 人').waitFor()

  const second = await openApp(invitation)
  await tap(second, '去登录')
  await signIn(second, '13800000009')
  await tap(second, '加入共读')
  await second.getByText('已 3 / 成团需 3 人').waitFor()

  await leader.reload()
  await tap(leader, /立即开读/)
  await Promise.all([first.reload(), second.reload()])
  await Promise.all([readToTheEnd(first), readToTheEnd(second)])
  await first.getByText('已完成 ✓').waitFor()
  expect(await first.getByText('共读结业卡').count()).toBe(0)

  await readToTheEnd(leader)
  await leader.getByText('共读达成！全员完成目标，恭喜！').waitFor()
  const download = leader.waitForEvent('download')
  await tap(leader, '保存结业卡')
  expect((await download).suggestedFilename()).toBe('共读结业卡-梅花易数.png')
}, 90_000)
