import { acceptGone, RequestError } from '@/core/server/apiAnswer'
import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { deleteJson, getJson, postJson, putJson } from '@/core/server/requestClient'
import { sendOrFind } from '@/core/server/sendOrFind'
import { type Address, type RawAddress, toAddress } from './address'

const toBody = ({ name, phone, province, city, district, address: detail }: Address) => ({
  name,
  phone,
  province,
  city,
  district,
  detail,
})
const areSame = (one: object, other: object) => JSON.stringify(one) === JSON.stringify(other)

export const addressApi = {
  addresses: async (): Promise<Address[]> =>
    listIn<RawAddress>(await getJson('/shop/addresses'), 'items').map(toAddress),

  async addressDetail(addressId: string): Promise<Address> {
    const address = (await addressApi.addresses()).find(({ id }) => id === addressId)
    if (!address) throw new RequestError('地址不存在或已删除', 404)
    return address
  },

  /**
   * Stores a new address, one without an id, or changes a known one. The record gets its id as soon as it is stored: when
   * only making it the default fails, the next try changes it instead of storing it twice.
   */
  async saveAddress(address: Address): Promise<{ success: true }> {
    const { id, isDefault } = address
    const body = toBody(address)
    const saved = id
      ? await putJson<RawAddress | null>(path`/shop/addresses/${id}`, body)
      : await sendOrFind<RawAddress | null>(
          { address: body },
          () => postJson('/shop/addresses', body),
          async () => (await addressApi.addresses()).find((one) => areSame(toBody(one), body)),
        )
    if (!saved?.id) return { success: true }
    address.id = String(saved.id)
    if (isDefault && saved.isDefault !== true) await addressApi.setDefaultAddress(address.id)
    return { success: true }
  },

  async setDefaultAddress(addressId: string): Promise<true> {
    await putJson(path`/shop/addresses/${addressId}/default`, {})
    return true
  },

  async deleteAddress(addressId: string): Promise<true> {
    await deleteJson(path`/shop/addresses/${addressId}`).catch(acceptGone)
    return true
  },
}
