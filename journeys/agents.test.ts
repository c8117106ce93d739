import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openApp, openPage, signIn } from './openApp'

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).last()

async function ask(page: Page, question: string) {
  await page.getByRole('textbox', { name: /输入您的问题/ }).fill(question)
  await page.keyboard.press('Enter')
}

async function countCoins(page: Page): Promise<number> {
  await openPage(page, '/pkg-agent/agent/customer-service')
  await button(page, '需要人工协助').waitFor()
  await ask(page, '我的余额')
  return Number(/\d+/.exec(await page.getByText(/您现在有/).innerText()))
}

test('past the free uses a question costs coins once, though the app is reloaded while it is answered', {
  timeout: 120_000,
}, async () => {
  const page = await openApp('pkg-agent/agents/index', { visitor: '13800000001' })
  const trainer = page.getByRole('link', { name: /^象数思维训练师/ }).last()
  await trainer.waitFor()
  const coins = await countCoins(page)
  await page.goBack()
  await trainer.click()
  for (const [used, question] of ['给我一道取象的小题', '既济的答案', '再来一道'].entries()) {
    await page.getByText(`免费试用剩 ${3 - used} 次`).waitFor()
    await ask(page, question)
    await page.locator('article').filter({ hasText: '易学研习笔记' }).nth(used).waitFor()
  }
  await page.getByText('无套餐或已超额，6币/次').waitFor()

  // The server answers, and the answer never reaches the page.
  const answered = new Promise((resolve) =>
    page.route('**/chat', (route) => route.fetch().then(resolve), { times: 1 }),
  )
  await ask(page, '讲讲谦卦')
  await answered
  await page.reload()
  await page
    .getByText(/谦卦（地山谦）/)
    .last()
    .waitFor()
  await ask(page, '讲讲谦卦')
  await page.getByText(/原请求已完成，实际扣6币/).waitFor()

  await button(page, '购买追问包').click()
  await button(page, /确认币购/).click()
  await button(page, /^(?!.*核对)(确认|确定)/).click()
  await page.getByText('追问包剩 10 次').waitFor()
  await button(page, '暂不').click()

  await openPage(page, '/pkg-agent/agent/history')
  await page.getByRole('link', { name: /继续与象数思维训练师对话：谦卦/ }).waitFor()
  expect(await countCoins(page)).toBe(coins - 6 - 50)
})

test('customer service says where the parcel is, and its card follows it', async () => {
  const page = await openApp('pkg-agent/agent/customer-service', { visitor: '13800000001' })
  await ask(page, '我的快递到哪了？')
  await page.getByText(/正岩肉桂.*顺丰速运/).waitFor()
  await page.getByRole('link', { name: /正岩肉桂/ }).click()
  await expect.poll(() => page.url()).toContain('/pkg-order/logistics/index?orderId=')
})

test('the question of a visitor is still in the field after signing in', async () => {
  const page = await openApp('pkg-agent/agent/chat?id=b1000001-0000-0000-0000-000000000001')
  await page.getByText(/免费试用剩/).waitFor()
  await ask(page, '“温故而知新”100%怎么讲？')
  await button(page, '去登录').click()
  await signIn(page, '13800000002')
  await page.getByText('会员畅享', { exact: true }).waitFor()
  expect(await page.getByRole('textbox', { name: /输入您的问题/ }).inputValue()).toBe(
    '“温故而知新”100%怎么讲？',
  )
})
