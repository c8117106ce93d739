import type { SentCircle } from '@/circles/browse/circle'
import type { CircleRole, CircleType } from '@/circles/browse/roles'
import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { deleteJson, getJson, getRecord, postJson, putJson } from '@/core/server/requestClient'
import { toId, toNumber } from '@/core/server/sent'
import {
  type CircleSettings,
  toCircleGuest,
  toManagedCircle,
  toManagedMember,
  toManagedPost,
} from './managed'
import { type PermissionMatrix, toGrants, toPermissionMatrix } from './permissionMatrix'

export const managedPageSize = 50

export type NewCircle = Pick<CircleSettings, 'name' | 'intro' | 'tags' | 'price'> & {
  type: CircleType
  cover?: string
}

/** Resolves its id; empty when the server names none. */
export const createCircle = async (circle: NewCircle) =>
  toId((await postJson<{ id?: string } | null>('/circles', circle))?.id)

export const updateCircle = (circleId: string, changes: Partial<CircleSettings>) =>
  putJson(path`/circles/${circleId}`, changes)

export async function fetchManagedCircle(circleId: string) {
  const answer = await getJson<(SentCircle & { circle?: SentCircle }) | null>(path`/circles/${circleId}`)
  return toManagedCircle(answer?.circle ?? answer ?? {}, circleId)
}

async function readPage<Item>(
  circleId: string,
  what: 'members' | 'posts',
  page: number,
  toItem: (raw: object) => Item,
) {
  const answer = await getJson(path`/circles/${circleId}/${what}?page=${page}&pageSize=${managedPageSize}`)
  const items = listIn<object>(answer, what, 'data').map(toItem)
  return { items, total: toNumber(Object(answer).total) || items.length }
}

export const fetchManagedMembers = (circleId: string, page = 1) =>
  readPage(circleId, 'members', page, toManagedMember)

export const fetchManagedPosts = (circleId: string, page = 1) =>
  readPage(circleId, 'posts', page, toManagedPost)

export const setMemberRole = (circleId: string, userId: string, role: CircleRole) =>
  putJson(path`/circles/${circleId}/members/${userId}/role`, { role })

export const removeMember = (circleId: string, userId: string) =>
  deleteJson(path`/circles/${circleId}/members/${userId}`)

function needCircleId(circleId: string): void {
  if (!circleId) throw new Error('请从对应圈子的管理页进入')
}

export async function fetchCircleGuests(circleId: string) {
  needCircleId(circleId)
  return listIn<object>(
    await getJson(path`/circle-backend/guests?circleId=${circleId}`),
    'data',
    'guests',
  ).map(toCircleGuest)
}

export async function setGuestShareRate(userId: string, shareRate: number, circleId: string) {
  needCircleId(circleId)
  return putJson(path`/circle-backend/guests/${userId}/share-rate`, { shareRate, circleId })
}

const matrixOf = (circleId: string) => path`/circle-governance/${circleId}/permission-matrix`

export const fetchPermissionMatrix = (circleId: string) =>
  getRecord(matrixOf(circleId)).then(toPermissionMatrix)

export const savePermissionMatrix = (circleId: string, matrix: PermissionMatrix) =>
  putJson(matrixOf(circleId), { permissions: toGrants(matrix) }).then((saved) =>
    toPermissionMatrix(saved ?? matrix),
  )
