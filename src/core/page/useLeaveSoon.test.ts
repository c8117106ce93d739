import { screen } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import { currentPagePath, navigate } from '@/core/navigation/navigation'
import { press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'
import { wait } from './wait'

vi.mock('@/shop/pages/cart/CartPage.vue', async (fetchCode) => {
  await wait(900)
  return fetchCode()
})

test.each([
  ['is left once that has been read', '', '/pages/index/index'],
  ['leaves the page alone that has been opened meanwhile', '/orders', '/pkg-order/list/index'],
  ['leaves the page alone that is still on its way', '/pkg-shop/cart/sku', '/pkg-shop/cart/sku'],
])('what has been saved %s', async (_, opened, shown) => {
  signIn()
  await visit('/pkg-account/address-edit/index?id=601')
  await press('保存地址')
  await screen.findByText('保存成功')
  if (opened) navigate(opened)
  await wait(1200)
  await expect.poll(currentPagePath).toBe(shown)
})
