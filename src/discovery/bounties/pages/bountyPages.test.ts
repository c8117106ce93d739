import { refuseNext } from '@server/app'
import { poetId, readerId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { listBounties, needBounty, postBounty, refundBounty } from '@server/discovery/bounties/bounties'
import { addCoins, getCoins } from '@server/payments/coins'
import { screen } from '@testing-library/dom'
import { beforeEach, expect, test } from 'vitest'
import { currentPagePath } from '@/core/navigation/navigation'
import { cutRoad } from '@/testing/cutRoad'
import { fill, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

beforeEach(() => signIn())

async function writeQuestion(coins: string) {
  await visit('/pkg-bounty/create/index')
  await fill('问题标题', '问'.repeat(10))
  await fill('问题描述', '详'.repeat(20))
  await press('自定义', 'radio')
  await fill('金币数量', coins)
}

async function confirmPosting() {
  await press(/金币并发布悬赏/)
  await press(/^确认托管 /)
}

test.each<[string, () => unknown]>([
  ['as it is', () => {}],
  ['with other coins', () => fill('金币数量', '40')],
  ['after it was withdrawn', () => refundBounty(listBounties()[0])],
])('a question whose answer was lost, sent again %s, holds its coins once', async (_, meanwhile) => {
  await writeQuestion('30')
  cutRoad('POST /bounty/questions', 'back')
  await confirmPosting()
  await screen.findByText(/网络/)
  await meanwhile()
  await confirmPosting()
  await expect.poll(currentPagePath, { timeout: 10_000 }).toBe('/pkg-bounty/index/index')
  expect(getCoins(readerId)).toBe(70)
})

test('too few coins open one offer to buy more', async () => {
  await writeQuestion('500')
  await confirmPosting()
  await screen.findByText('余额不足，选择充值档位')
  expect(screen.queryByText('金币余额不足')).toBeNull()
})

test('who holds the claim answers again after a failure, also when it has run out meanwhile', async () => {
  await visit('/pkg-bounty/answer/index?id=9602')
  await fill('我的回答', '答'.repeat(20))
  refuseNext('POST /bounty/questions/9602/answer', new Refusal('服务繁忙'))
  await press('提交回答')
  await screen.findByText(/剩余\d+小时/)

  needBounty('9602').lockExpireAt = new Date(0).toISOString()
  await press('提交回答')
  await screen.findByText(/抢答已超时/)
  await press('提交回答')
  await expect.poll(() => needBounty('9602').status).toBe('ANSWERED')
})

test('an answer that arrived though its reply was lost counts as sent', async () => {
  await visit('/pkg-bounty/answer/index?id=9602')
  await fill('我的回答', '答'.repeat(20))
  cutRoad('POST /bounty/questions/9602/answer', 'back')
  await press('提交回答')
  await expect.poll(currentPagePath, { timeout: 10_000 }).toBe('/pkg-bounty/detail/index?id=9602')
})

test('my bounties are found behind a hundred newer ones of others', async () => {
  addCoins(readerId, 2000)
  const question = { title: '别人的', description: '', bountyCoin: 10, category: 'GENERAL', images: [] }
  for (let count = 0; count < 110; count++) postBounty({ ...question, askerId: readerId })
  signIn(poetId)
  await visit('/pkg-bounty/my/index')
  await screen.findByText(/绿肥红瘦/)
  expect(screen.queryByText('别人的')).toBeNull()
})
