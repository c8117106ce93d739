import { refuseNext } from '@server/app'
import { Refusal } from '@server/base/answers'
import { shippingAddresses } from '@server/orders/addresses'
import { screen, within } from '@testing-library/dom'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { currentPagePath, navigate } from '@/core/navigation/navigation'
import { cutRoad } from '@/testing/cutRoad'
import { fill, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'
import { checkAddress, createAddress, writeAddress, writeRegion } from './address'

beforeEach(() => signIn())

test.each([
  [{}, ['请填写收货人姓名', '请填写手机号', '请选择省市区', '请填写详细地址']],
  [
    { name: '砚', province: '浙江省', phone: '12800000001', address: '孤山路' },
    ['姓名至少2个字', '请输入有效的手机号', '详细地址至少5个字'],
  ],
  [{ name: '林砚', province: '浙江省', phone: '1380000000', address: '孤山路31号' }, ['请输入有效的手机号']],
  [{ name: '林砚', province: '浙江省', phone: '13800000001', address: '孤山路31号' }, []],
])('an address says all that is wrong with it: %o', (given, errors) => {
  expect(Object.values(checkAddress({ ...createAddress(), ...given }))).toEqual(errors)
})

test('a city that is its own province is named once', () => {
  const place = {
    ...createAddress(),
    province: '北京市',
    city: '北京市',
    district: '东城区',
    address: '朝阳门南小街3号',
  }
  expect(writeRegion(place)).toBe('北京市 东城区')
  expect(writeAddress(place)).toBe('北京市东城区朝阳门南小街3号')
  expect(writeRegion(createAddress())).toBe('')
})

const newId = '0b6f3d52-8c1e-4a57-9d34-5e2a7c90b601'

async function fillIn(street: string) {
  await press('所在地区：未选择')
  for (const name of ['浙江省', '杭州市', '西湖区']) await press(name)
  await fill('收货人', ' 林砚 ')
  await fill('手机号', '13800000001')
  await fill('详细地址', street)
  await press('设为默认地址', 'switch')
}

/** Stores a new address, which the server then refuses to make the default. */
async function storeHalf() {
  shippingAddresses.records = shippingAddresses.records.slice(1, 2)
  const stack = await visit('/pkg-account/addresses/index')
  await press('新增收货地址')
  await fillIn('栖霞岭 5 号')
  const ids = vi.spyOn(crypto, 'randomUUID').mockReturnValueOnce(newId)
  onTestFinished(() => ids.mockRestore())
  refuseNext(`PUT /shop/addresses/${newId}/default`, new Refusal('服务繁忙'))
  await press('保存地址')
  await screen.findByText('服务繁忙')
  return stack
}
const listStored = () =>
  shippingAddresses.records.slice(1).map(({ detail, isDefault }) => [detail, isDefault])

test('a new address is stored once, also when only its mark as the default fails', async () => {
  const stack = await storeHalf()
  await press('保存地址')
  await expect.poll(() => stack.pages.value.length).toBe(1)
  await screen.findByText('浙江省杭州市西湖区栖霞岭 5 号')
  expect(listStored()).toEqual([['栖霞岭 5 号', true]])
})

test('the next new address begins with an empty form and replaces none', async () => {
  const stack = await storeHalf()
  await stack.back()
  navigate('/shop/addresses/edit')
  await fillIn('孤山路 31 号')
  await press('保存地址')
  await screen.findByText('浙江省杭州市西湖区孤山路 31 号')
  expect(listStored()).toEqual([
    ['栖霞岭 5 号', false],
    ['孤山路 31 号', true],
  ])
})

test.each([
  ['there', false],
  ['back', false],
  ['back', true],
] as const)(
  'a new address lost on its way %s, reloaded: %s, and saved again stands once',
  async (way, isReloaded) => {
    shippingAddresses.records = []
    const stack = await visit('/pkg-account/address-edit/index')
    await fillIn('栖霞岭 5 号')
    cutRoad('POST /shop/addresses', way)
    await press('保存地址')
    await screen.findByText(/网络/)
    if (isReloaded) await stack.restart()
    await press('保存地址')
    await screen.findByText('保存成功')
    expect(shippingAddresses.records.map(({ detail, isDefault }) => [detail, isDefault])).toEqual([
      ['栖霞岭 5 号', true],
    ])
  },
)

test('a new address outlives a reload until it is saved', async () => {
  const stack = await visit('/pkg-account/address-edit/index')
  await fill('收货人', '林砚')
  await stack.restart()
  expect(await screen.findByRole('textbox', { name: /收货人/ })).toHaveProperty('value', '林砚')
})

test('an address that is gone cannot be edited', async () => {
  await visit('/pkg-account/address-edit/index?id=999')
  await screen.findByText('地址不存在或已删除')
  await press('返回')
  await expect.poll(currentPagePath).toBe('/pages/index/index')
})

test('the default moves, and a refused removal keeps the question open', async () => {
  await visit('/pkg-account/addresses/index')
  await press(/^设为默认：江苏省/, 'radio')
  await screen.findByText('已设为默认')
  expect(shippingAddresses.records[1].isDefault).toBe(true)

  refuseNext('DELETE /shop/addresses/601', new Refusal('服务繁忙'))
  ;(await screen.findByRole('button', { name: /^删除地址：浙江省/ })).focus()
  await press(/^删除地址：浙江省/)
  const question = within(await screen.findByRole('dialog'))
  question.getByRole('button', { name: '删除' }).click()
  await screen.findByText('服务繁忙')
  question.getByRole('button', { name: '删除' }).click()
  await expect.poll(() => screen.queryByText(/孤山路/)).toBeNull()
  // Whoever uses the keys goes on at the next address.
  await expect.poll(() => document.activeElement?.textContent).toContain('江苏省')
})
