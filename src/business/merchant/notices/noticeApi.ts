import { getJson } from '@/core/server/requestClient'
import { toList } from '@/core/server/sent'

export interface MerchantNotice {
  id: string
  type: string
  /** Shown in the place of the type's name. */
  category?: string
  title: string
  content: string
  time?: string
  read?: boolean
}

export const getMerchantNotices = async () =>
  toList(await getJson<MerchantNotice[] | null>('/merchant-backend/notices'))
