import { screen } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { currentPagePath, navigate } from '@/core/navigation/navigation'
import { press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'
import { wait } from './wait'

test.each([
  ['is left once that has been read', '', '/pages/index/index'],
  ['leaves the page alone that has been opened meanwhile', '/orders', '/pkg-order/list/index'],
])('what has been saved %s', async (_, opened, shown) => {
  signIn()
  await visit('/pkg-account/address-edit/index?id=601')
  await press('保存地址')
  await screen.findByText('保存成功')
  if (opened) navigate(opened)
  await wait(700)
  await expect.poll(currentPagePath).toBe(shown)
})
