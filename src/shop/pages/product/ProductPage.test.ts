import { cartLines } from '@server/shop/cart'
import { findProduct } from '@server/shop/products'
import { screen, within } from '@testing-library/dom'
import { beforeEach, expect, test } from 'vitest'
import { currentPagePath } from '@/core/navigation/navigation'
import { cutRoad } from '@/testing/cutRoad'
import { press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

beforeEach(() => signIn())

async function openSheet() {
  await press('立即购买')
  return within(await screen.findByRole('dialog', { name: '选择规格与数量' }))
}

test('a choice has to be made, within what there is, before it goes to the cart or the checkout', async () => {
  Object.assign(findProduct('5001')!.skus[1], { stock: 2 })
  Object.assign(findProduct('5001')!.skus[2], { stock: 0 })
  cartLines.records = []
  const stack = await visit('/pkg-mall/product/detail?id=5001')
  const sheet = await openSheet()
  sheet.getByRole('button', { name: '立即购买' }).click()
  await screen.findByText('请先选择规格')
  sheet.getByRole('radio', { name: /缺货/ }).click()
  await screen.findByText('该规格暂时缺货')

  sheet.getByRole('radio', { name: /一两/ }).click()
  const more = sheet.getByRole('button', { name: '增加数量' })
  for (let clicks = 0; clicks < 4; clicks++) more.click()
  sheet.getByRole('radio', { name: /二两/ }).click()
  await expect.poll(() => sheet.getByRole('status').textContent).toBe('2')
  more.click()
  await screen.findByText('已达库存上限')

  sheet.getByRole('button', { name: '加入购物车' }).click()
  await screen.findByText('已加入购物车')
  expect(cartLines.records).toMatchObject([{ skuId: '5001-2', quantity: 2 }])

  const again = await openSheet()
  const buy = again.getByRole('button', { name: '立即购买' })
  buy.click()
  buy.click()
  await expect.poll(currentPagePath).toBe('/pkg-shop/checkout/index?productId=5001&quantity=2&skuId=5001-2')
  expect(stack.pages.value).toHaveLength(2)
})

test('what was chosen outlives a reload', async () => {
  const stack = await visit('/pkg-mall/product/detail?id=5001&ref=tea')
  const sheet = await openSheet()
  sheet.getByRole('radio', { name: /二两/ }).click()
  sheet.getByRole('button', { name: '增加数量' }).click()
  await expect.poll(() => sheet.getByRole('status').textContent).toBe('2')
  await stack.restart()
  const again = await openSheet()
  expect(again.getByRole('radio', { name: /二两/ }).getAttribute('aria-checked')).toBe('true')
  expect(again.getByRole('status').textContent).toBe('2')
  expect(stack.pages.value[0].address).toContain('ref=tea')
})

test.each([false, true])(
  'a product whose way into the cart got no answer is put there once, after a reload: %s',
  async (isReloaded) => {
    cartLines.records = []
    const stack = await visit('/pkg-mall/product/detail?id=5016')
    const sheet = await openSheet()
    cutRoad('POST /shop/cart', 'back')
    sheet.getByRole('button', { name: '加入购物车' }).click()
    await screen.findByText(/网络/)
    if (isReloaded) await stack.restart()
    const again = isReloaded ? await openSheet() : sheet
    again.getByRole('button', { name: '加入购物车' }).click()
    await screen.findByText('已加入购物车')
    expect(cartLines.records).toMatchObject([{ quantity: 1 }])
  },
)

test('a product that cannot be read can be asked for again', async () => {
  await visit('/pkg-mall/product/detail?id=999')
  await screen.findByText('加载失败，请重试')
})
