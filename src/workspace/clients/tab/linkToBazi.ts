import { toQuery } from '@/core/server/path'
import { type CrmClient, nameGender, readBirth } from '@/workspace/clients/client'

/** The bazi tool with the client's birth filled in, where that can be read. */
export function linkToBazi({
  name,
  birth,
  gender,
  birthPlace,
}: Pick<CrmClient, 'name' | 'birth' | 'gender' | 'birthPlace'>): string {
  const born = readBirth(birth)
  if (!born) return '/pkg-paipan/bazi/index'
  const { year, month, day, hour, minute } = born
  const time = birth?.includes(':') ? { hour, minute } : { hourAssumed: 'true' }
  const person = { gender: nameGender(gender), city: birthPlace ?? '' }
  return `/pkg-paipan/bazi/index?${toQuery({ name, year, month, day, ...time, ...person })}`
}
