import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { appAddress, openApp, openPage } from './openApp'
import { press, see } from './steps'

async function search(keyword: string): Promise<Page> {
  const page = await openApp('pkg-search/search/index', { visitor: '13800000001' })
  await page.getByRole('searchbox').fill(keyword)
  await page.keyboard.press('Enter')
  await see(page, 'AI智能总结')
  return page
}

test.each<[string, [hit: string | RegExp, opens: string, shows: string][]]>([
  [
    '学而时习之',
    [
      ['论语 · 学而第一', 'pkg-common/contents/detail', '有朋自远方来'],
      ['论语', 'pkg-classics/detail/index', '孔子弟子'],
      [/小鸟在练翅膀/, 'pkg-circle/articles/detail', '顾怀之'],
    ],
  ],
  ['程伯衡', [['周易六十四卦精读', 'pkg-course/detail/index', '程伯衡']]],
  [
    '茶',
    [
      ['茶事与器物', 'pkg-circle/circles/', '茶事与器物'],
      [/正岩肉桂/, 'pkg-mall/product/detail', '牛栏坑'],
    ],
  ],
])('%s finds what is hoped for, and the hits open', async (keyword, hits) => {
  const page = await search(keyword)
  for (const [name, opens, shows] of hits) {
    await page
      .getByRole('link', { name, exact: true })
      .or(page.getByRole('button', { name, exact: true }))
      .click()
    await page.locator(`[data-path^="${opens}"]`).getByText(shows).first().waitFor()
    await page.goBack()
    await see(page, 'AI智能总结')
  }
})

test('a bounty is set, claimed, answered and paid between two accounts', async () => {
  const title = '“慎独”的“独”，是独处还是独知？'
  const asker = await openApp('pkg-bounty/create/index', { visitor: '13800000001' })
  await asker.getByLabel('问题标题').fill(title)
  await asker.getByLabel('问题描述').fill('郑玄和朱熹的注读起来不是一个意思，想请人讲讲两家的分别在哪里。')
  await asker.getByRole('radio', { name: '50', exact: true }).click()
  await asker.reload()
  await press(asker, '托管 50 金币并发布悬赏')
  await asker.getByRole('button', { name: '确认托管 50 金币' }).dblclick()
  await asker.getByRole('link', { name: title }).click()

  const answerer = await openApp('pkg-bounty/index/index', { visitor: '13800000005' })
  await answerer.getByRole('link', { name: title }).click()
  await press(answerer, '我要抢答')
  await answerer
    .getByLabel('我的回答', { exact: true })
    .fill('郑玄说的是闲居独处时的作为，朱熹说的是别人不知、自己独知的念头。')
  await press(answerer, '提交回答')
  await see(answerer, '回答已提交，等待采纳')

  await asker.reload()
  await press(asker, '采纳并支付 50 金币')
  await press(asker, '确认采纳')
  await see(asker, '获得悬赏 +50 金币')
  await openPage(asker, '/pkg-bounty/create/index')
  await see(asker, '当前余额 50 金币')
  await openPage(answerer, '/pkg-mine/wallet/transactions')
  await see(answerer, /悬赏所得/)
})

test('a complaint gets its result', async () => {
  const page = await openApp('pkg-report/index/index?targetType=PRODUCT&targetId=5005', {
    visitor: '13800000001',
  })
  await page.getByRole('radio', { name: /欺诈行为/ }).click()
  await page.getByLabel('详细说明').fill('书影与实物不是同一个版本。')
  await press(page, '提交举报')
  await press(page, '查看处理进度')
  await see(page, '书影与实物不是同一个版本。')

  const id = new URL(page.url()).searchParams.get('id')
  expect(id).toBeTruthy()
  await page.request.post(new URL(`/api/v1/dev/desk/complaint-${id}`, appAddress).href, {
    form: { answer: 'approve' },
  })
  await page.reload()
  await see(page, '平台已提醒相关用户整改')
})
