import type { StorageKeys } from '@/core/session/storageKeys'

export const storageKeys: StorageKeys = {
  apple_iap_pending_v1: 'journal',
  apple_iap_direct_cancelled_v1: 'journal',
  'apple_guest_binding_pending_v1:*': 'journal',
  'apple_guest_account_link_pending_v1:*': 'journal',
  'digital_cash_order_v1:*': 'journal',
  'coin-digital-pending-v1:*': 'journal',
  'coin-digital-pending-v2:*': 'journal',
  'member_coin_pending_v1:*': 'journal',
  'member_coin_receipt_v1:*': 'journal',
  'purchase_support_attempt_v1:*': 'journal',
  'bot_usage_request_v1:*': 'journal',
  'open_request_v1:*': 'journal',
}
