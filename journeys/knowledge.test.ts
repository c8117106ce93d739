import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { appAddress, openApp } from './openApp'
import { button, press, see } from './steps'

const title = '束脩是不是学费？'
const answer = '束脩是十条干肉，古人相见最薄的礼。夫子的意思是：只要依礼而来，没有不教的。'

/** Asking and answering have a journey of their own. */
async function post(page: Page, call: string, data: object) {
  const token = JSON.parse((await page.evaluate(() => localStorage.getItem('auth_token'))) ?? '')
  const sent = await page.request.post(new URL(`/api/v1${call}`, appAddress).href, {
    data,
    headers: { Authorization: `Bearer ${token}` },
  })
  expect(sent.status(), await sent.text()).toBe(200)
  return (await sent.json()).data
}

async function ask(page: Page, question: string) {
  await page.getByPlaceholder('输入您的问题…').fill(question)
  await press(page, '发送消息')
}

test('an answered question reaches the knowledge base, and the assistant quotes it to another member', async () => {
  const asker = await openApp('', { visitor: '13800000005' })
  const owner = await openApp('pkg-circle/circles/knowledge?id=103&tab=pending', { visitor: '13800000006' })
  const answererId = await owner.evaluate(() => JSON.parse(localStorage.getItem('userInfo') ?? '').id)
  const { id } = await post(asker, '/question/ask', {
    circleId: '103',
    answererId,
    questionTitle: title,
    question: '读到“自行束脩以上”，孩子问孔子是不是也收学费。',
    expectedPriceCoin: 30,
    requestId: 'knowledge-journey',
  })
  await post(owner, `/question/${id}/answer`, { answer })

  await press(owner, /^AI 提炼：从达人回答生成候选/)
  const candidate = owner.getByRole('article').filter({ hasText: title })
  await candidate.waitFor()

  const reader = await openApp('pkg-circle/circles/detail?id=103', { visitor: '13800000001' })
  await button(reader, '向圈主助理提问').click()
  await ask(reader, '束脩是学费吗')
  await see(reader, /本次检索到本圈 0 条/)

  await candidate.getByRole('button', { name: '确认入库' }).click()
  await see(owner, '已入库 · 6')

  await ask(reader, '束脩是学费吗')
  await see(reader, answer)
  await see(reader, `本圈达人回答 · ${title}`)
  await see(reader, '本次检索到本圈 1 条、通用 0 条')
})
