import { refuseNext } from '@server/app'
import { Refusal } from '@server/base/answers'
import { screen } from '@testing-library/dom'
import { beforeEach, expect, test, vi } from 'vitest'
import { createNavigation, currentPagePath, getOpenPages } from '@/core/navigation/navigation'
import { postJson } from '@/core/server/requestClient'
import { clearSession, setSessionTokens, storeCurrentUser } from '@/core/session/session'
import { memoryHistory } from '@/platform/pageStack/history'
import { setPlatform } from '@/platform/system'
import { returnAfterRecharge } from './recharge'
import '@/testing/screen'

const agent = '/pkg-agent/agent/chat?id=7&scene=a%2Fb&agentId=9'
const open = (address: string) => expect.poll(() => currentPagePath()).toBe(address)

beforeEach(async () => {
  clearSession()
  setSessionTokens('token')
  storeCurrentUser({ id: 'me' })
  setPlatform('android')
  const page = async () => ({ default: { render: () => null } })
  const pages = { 'pkg-agent/agent/chat': page, 'pkg-mine/wallet/recharge': page, 'pages/index/index': page }
  await createNavigation({ pages, brokenPage: {}, history: memoryHistory(agent) }).start()
})

async function ask(): Promise<void> {
  refuseNext('POST /bots/7/chat', new Refusal('国学币余额不足', 302001))
  await expect(postJson('/bots/7/chat')).rejects.toThrow('国学币余额不足')
}

test('somebody short of coins chooses how many to buy, once, and comes back to where they were', async () => {
  await ask()
  await ask()
  const tier = await screen.findByText('¥30，得320币')
  expect(screen.getAllByText('余额不足，选择充值档位')).toHaveLength(1)
  tier.click()
  await open('/pkg-mine/wallet/recharge?selectedCoins=300')

  expect(returnAfterRecharge()).toBe(true)
  await open(agent)
  expect(returnAfterRecharge()).toBe(false)
})

test('the way back is only for the same buyer, within a day, and keeps no odd values', async () => {
  await ask()
  const other = await screen.findByText('自定义金额')
  other.click()
  await open('/pkg-mine/wallet/recharge')

  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 25 * 3_600_000)
  expect(returnAfterRecharge()).toBe(false)
  vi.restoreAllMocks()

  createNavigation({ pages: {}, brokenPage: {}, history: memoryHistory('') })
  expect(getOpenPages()).toHaveLength(0)
  expect(JSON.parse(localStorage.getItem('coin-recharge-return-v1') ?? '')).toMatchObject({
    path: '/pkg-agent/agent/chat?id=7&agentId=9',
    depth: 1,
  })
  storeCurrentUser({ id: 'somebody else' })
  expect(returnAfterRecharge()).toBe(false)
})

test('an iPhone leads to the prices of its own shop', async () => {
  setPlatform('ios')
  await ask()
  const choose = await screen.findByRole('button', { name: '选择充值' })
  choose.click()
  await open('/pkg-mine/wallet/recharge')
})

test('without any offer the person is sent to the wallet', async () => {
  refuseNext('GET /coin/tiers', new Refusal('维护中'))
  await ask()
  await screen.findByText('充值档位暂不可用，请从钱包进入；原消费未自动重试')
})
