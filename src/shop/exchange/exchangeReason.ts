import { type Address, writeAddress } from '@/orders/addresses/address'
import { joinReason } from '@/orders/afterSales/reasonText'

interface ExchangeWish {
  productName: string
  /** Without it, the same again. */
  newSkuName?: string
  reason: string
  address: Address
  description: string
}

/** The server knows no fields for an exchange: the shop reads all of it in this text. */
export const writeExchangeReason = ({
  productName,
  newSkuName,
  reason,
  address,
  description,
}: ExchangeWish) =>
  joinReason([
    `换货商品：${productName}`,
    `换货方式：${newSkuName ? `换其他规格（${newSkuName}）` : '换同款'}`,
    `原因：${reason}`,
    `取件地址：${address.name} ${address.phone} ${writeAddress(address)}`,
    description && `补充：${description}`,
  ])
