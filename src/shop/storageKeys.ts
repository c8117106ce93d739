import type { StorageKeys } from '@/core/session/storageKeys'

export const storageKeys: StorageKeys = {
  shop_checkout_request_keys_v1: 'journal',
  'shop_checkout_request_keys_v2:*': 'journal',
}
