import { needUser, practitionerId, readerId } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { readBody, readText } from '@server/base/readBody'
import { keep } from '@server/base/records'
import { Hono } from 'hono'

export interface ShippingAddress {
  id: string
  userId: string
  name: string
  phone: string
  province: string
  city: string
  district: string
  detail: string
  isDefault: boolean
}

export const shippingAddresses = keep((): ShippingAddress[] => [
  {
    id: '601',
    userId: readerId,
    name: '林砚',
    phone: '13800000001',
    province: '浙江省',
    city: '杭州市',
    district: '西湖区',
    detail: '孤山路 31 号 听雨楼',
    isDefault: true,
  },
  {
    id: '602',
    userId: readerId,
    name: '林砚（书院）',
    phone: '13800000001',
    province: '江苏省',
    city: '苏州市',
    district: '姑苏区',
    detail: '平江路 128 号 青溪书院',
    isDefault: false,
  },
  {
    id: '603',
    userId: practitionerId,
    name: '沈砚秋',
    phone: '13800000002',
    province: '安徽省',
    city: '黄山市',
    district: '屯溪区',
    detail: '老街 88 号',
    isDefault: true,
  },
])

export const routes = new Hono()

const addressesOf = (userId: string) => shippingAddresses.records.filter((one) => one.userId === userId)

/** Without an id, the default one. */
export function findAddress(userId: string, id: string): ShippingAddress {
  const address = addressesOf(userId).find((one) => (id ? one.id === id : one.isDefault))
  if (!address && id) throw new Refusal('收货地址不存在', 404, 404)
  if (!address) throw new Refusal('请先设置默认收货地址')
  return address
}

function makeDefault(address: ShippingAddress) {
  for (const one of addressesOf(address.userId)) one.isDefault = one === address
}

const fields = ['name', 'phone', 'province', 'city', 'district', 'detail'] as const

function fill(address: ShippingAddress, body: Record<string, unknown>) {
  const given: Record<string, unknown> = { ...body, detail: body.detail ?? body.address }
  for (const field of fields) {
    const text = readText(given[field])
    if (!text || text.length > 100) throw new Refusal('请填写完整的收货信息')
    address[field] = text
  }
  if (!/^1\d{10}$/.test(address.phone)) throw new Refusal('手机号格式不正确')
}

routes.get('/shop/addresses', (c) => c.json(success(addressesOf(needUser(c).id))))

routes.post('/shop/addresses', async (c) => {
  const userId = needUser(c).id
  const address = { id: crypto.randomUUID(), userId, isDefault: false } as ShippingAddress
  const body = await readBody(c)
  fill(address, body)
  shippingAddresses.records.push(address)
  if (body.isDefault === true || addressesOf(userId).length === 1) makeDefault(address)
  return c.json(success(address))
})

routes.put('/shop/addresses/:id', async (c) => {
  const address = findAddress(needUser(c).id, c.req.param('id'))
  const changed = { ...address }
  fill(changed, await readBody(c))
  return c.json(success(Object.assign(address, changed)))
})

routes.put('/shop/addresses/:id/default', (c) => {
  makeDefault(findAddress(needUser(c).id, c.req.param('id')))
  return c.json(success())
})

routes.delete('/shop/addresses/:id', (c) => {
  const address = findAddress(needUser(c).id, c.req.param('id'))
  shippingAddresses.records = shippingAddresses.records.filter((one) => one !== address)
  return c.json(success())
})

addPersonalData('orders', 'addresses', ownRecords(shippingAddresses))
