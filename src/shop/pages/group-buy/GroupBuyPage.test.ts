import { shippingAddresses } from '@server/orders/addresses'
import { groups } from '@server/shop/promotions'
import { answerWith } from '@server/testing/answerWith'
import { screen } from '@testing-library/dom'
import { beforeEach, expect, test } from 'vitest'
import { currentPagePath } from '@/core/navigation/navigation'
import { press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

beforeEach(async () => {
  signIn()
  await visit('/shop/group-buy/1301')
})

test('an answer without an order is no payment of nothing', async () => {
  await screen.findByText('正在拼团')
  answerWith(({ call }) => (call.endsWith('/join') ? [200, { code: 200, data: {} }] : [503]))
  await press('¥79 开新团')
  await screen.findByText('开团失败')
  expect(currentPagePath()).toBe('/pkg-shop/group-buy/detail?id=1301')
})

test('a group that has become full during the tap says so, and goes', async () => {
  const join = await screen.findByRole('button', { name: /去参团/ })
  groups.records[0].members.push(groups.records[1].members[0])
  join.click()
  await screen.findByText('该团已满或已结束，请换一个团')
  await screen.findByText('暂无进行中的拼团')
})

test('who has no address is shown the way to one', async () => {
  shippingAddresses.records.length = 0
  await press(/去参团/)
  await press('去设置')
  await expect.poll(currentPagePath).toBe('/pkg-account/addresses/index')
})
