import { accounts } from '@server/base/accounts'
import { readText } from '@server/base/readBody'

/** Whoever is called so is taken for one of us. */
const reserved = /^墨灯|官方|客服|管理员/

/** Why somebody cannot be called so; undefined when they can. A name that was verified belongs to its person. */
export function findNicknameFault(value: unknown, ownId = ''): string | undefined {
  const name = readText(value)
    .normalize('NFKC')
    .replace(/[\p{C}\p{Z}]/gu, '')
  if (!name) return '请填写昵称'
  if (readText(value).length > 20) return '昵称最多 20 字'
  const isTaken = accounts.records.some(
    ({ id, nickname, identityVerified }) => identityVerified && id !== ownId && nickname === name,
  )
  return reserved.test(name) || isTaken ? '这个昵称不能使用，请换一个' : undefined
}
