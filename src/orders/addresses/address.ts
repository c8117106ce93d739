export interface Address {
  id: string
  name: string
  phone: string
  province: string
  city: string
  district: string
  address: string
  isDefault: boolean
}

export interface RawAddress extends Partial<Omit<Address, 'address'>> {
  address?: string
  detail?: string
  contactName?: string
  contactPhone?: string
}

export const toAddress = (raw: RawAddress): Address => ({
  id: String(raw.id ?? ''),
  name: raw.name || raw.contactName || '',
  phone: raw.phone || raw.contactPhone || '',
  province: raw.province ?? '',
  city: raw.city ?? '',
  district: raw.district ?? '',
  address: raw.detail || raw.address || '',
  isDefault: Boolean(raw.isDefault),
})

export const createAddress = (): Address => ({
  id: '',
  name: '',
  phone: '',
  province: '',
  city: '',
  district: '',
  address: '',
  isDefault: false,
})

/** A city that is its own province is named once. */
const nameRegion = ({ province, city, district }: Address) =>
  [province === city ? '' : province, city, district].filter(Boolean)

/** "浙江省 杭州市 西湖区" */
export const writeRegion = (address: Address): string => nameRegion(address).join(' ')

export const writeAddress = (address: Address): string => nameRegion(address).join('') + address.address

export type AddressErrors = Partial<Record<'name' | 'phone' | 'region' | 'address', string>>

/** What is wrong with each field; a field that is right is absent. */
export function checkAddress({ name, phone, province, address }: Address): AddressErrors {
  const checks: [keyof AddressErrors, boolean, string][] = [
    ['name', !name, '请填写收货人姓名'],
    ['name', name.length < 2, '姓名至少2个字'],
    ['phone', !phone, '请填写手机号'],
    ['phone', !/^1[3-9]\d{9}$/.test(phone), '请输入有效的手机号'],
    ['region', !province, '请选择省市区'],
    ['address', !address, '请填写详细地址'],
    ['address', address.length < 5, '详细地址至少5个字'],
  ]
  const errors: AddressErrors = {}
  for (const [field, isWrong, text] of checks) if (isWrong) errors[field] ??= text
  return errors
}
