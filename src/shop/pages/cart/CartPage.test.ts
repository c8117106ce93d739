import { refuseNext } from '@server/app'
import { practitionerId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { clientConfig } from '@server/core/config'
import { cartLines } from '@server/shop/cart'
import { screen } from '@testing-library/dom'
import { beforeEach, expect, test } from 'vitest'
import { refreshClientConfig } from '@/core/config/configRefresh'
import { currentPagePath } from '@/core/navigation/navigation'
import { clearSession } from '@/core/session/session'
import { press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

const address = '/pkg-shop/cart/sku'

beforeEach(() => {
  clearSession()
  signIn()
})

const settle = (count: number) => screen.findByRole('button', { name: `结算已选 ${count} 件商品` })

test('what is chosen adds up, survives a reload, and goes to the checkout', async () => {
  const stack = await visit(address)
  await settle(4)
  screen.getByText('所选规格已售罄') // the paper itself is still sold
  await press('选择商品：松烟手工墨 · 黄山古松', 'checkbox')
  await press('增加 宣城紫毫小楷笔 数量')
  await settle(4)
  screen.getByText('726') // three brushes and a book

  await stack.push('/pages/circles/index')
  await stack.back()
  ;(await settle(4)).click()
  await expect.poll(currentPagePath).toBe('/pkg-shop/checkout/index?items=902,903')
})

test('lines are removed one by one, and those before a failure stay removed', async () => {
  await visit(address)
  await press('管理购物车')
  refuseNext('DELETE /shop/cart/902', new Refusal('服务繁忙'))
  await press('删除已选商品')
  await screen.findByText('服务繁忙')
  expect(cartLines.records.map(({ id }) => id)).toEqual(['902', '903', '904'])
  await press('删除已选商品')
  await expect.poll(() => cartLines.records.length).toBe(1)
  await screen.findByText('失效')
  await press('清空失效')
  await screen.findByText('购物车是空的')
})

test('the focus of whoever removes a line by keyboard goes to the next one', async () => {
  await visit(address)
  await settle(4)
  const [button] = await screen.findAllByRole('button', { name: /^删除商品/, hidden: true })
  button.focus()
  button.click()
  await expect.poll(() => cartLines.records.length).toBe(3)
  await expect.poll(() => document.activeElement?.closest('li')).toBeTruthy()
})

test('another account never sees, nor buys, what was loaded for the first', async () => {
  await visit(address)
  await settle(4)
  clearSession()
  signIn(practitionerId)
  await screen.findByText('账号已变化，请重新加载购物车')
  await press('重新加载购物车')
  await screen.findByText('购物车是空的')
})

test('the checkout opens only for a choice, and while it is open', async () => {
  await visit(address)
  const button = await settle(4)
  await press('全选商品', 'checkbox')
  button.click()
  await screen.findByText('请选择商品')

  clientConfig.records.operations.shop_checkout = 'MAINTENANCE'
  await refreshClientConfig(true)
  await press('全选商品', 'checkbox')
  ;(await settle(4)).click()
  await screen.findByText('当前功能暂不开放')
  expect(currentPagePath()).toBe(address)
})
