import { listOfShop, type Paging } from '@/business/merchant/office/shopApi'
import { path } from '@/core/server/path'
import { deleteJson, getJson, postJson } from '@/core/server/requestClient'
import { toList } from '@/core/server/sent'

export interface ShopMember {
  userId: string
  nickname: string
  avatar?: string
  phone?: string
  /** "OWNER"; any other is an operator. */
  role: string
  createdAt?: string
  isCurrent?: boolean
}

export interface ShopAuditEntry {
  id: string
  operatorName: string
  action: string
  target?: string
  createdAt: string
}

export const isOwner = ({ role }: ShopMember): boolean => role === 'OWNER'

/** The owner first. */
export const listShopMembers = async () =>
  toList(await getJson<ShopMember[]>('/merchant-backend/members')).toSorted(
    (one, other) => Number(isOwner(other)) - Number(isOwner(one)),
  )

export const addShopMember = (phone: string) => postJson('/merchant-backend/members', { phone })

export const removeShopMember = (userId: string) => deleteJson(path`/merchant-backend/members/${userId}`)

export const listShopAuditLog = async (paging: Paging = {}) =>
  toList((await listOfShop<ShopAuditEntry>('members/audit', paging)).items)
