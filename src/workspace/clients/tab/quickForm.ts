import { toQuery } from '@/core/server/path'
import {
  type ClientFields,
  type CrmClient,
  nameGender,
  readBirth,
  withoutEmpty,
} from '@/workspace/clients/client'

export function toQuickForm(client?: CrmClient) {
  const texts = {
    name: client?.name ?? '',
    gender: client?.gender ?? '',
    phone: client?.phone ?? '',
    birth: client?.birth ?? '',
    birthPlace: client?.birthPlace ?? '',
    tags: client?.tags?.join('、') ?? '',
    notes: client?.notes ?? '',
  }
  const filled = Object.entries(texts).flatMap(([name, text]) => (text ? name : []))
  return { ...texts, id: client?.id ?? '', filled }
}

/** Throws what is wrong with it. An empty field is sent only when it has been emptied, so that the server clears it. */
export function readQuickForm(form: ReturnType<typeof toQuickForm>): ClientFields {
  const [name, birth] = [form.name.trim(), form.birth.trim()]
  if (!name) throw new Error('请填客户称呼')
  if (birth && !readBirth(birth)) throw new Error('生辰格式：1985-07-05 或 1985-07-05 06:12')
  const fields = {
    name,
    phone: form.phone.trim(),
    birth,
    birthPlace: form.birthPlace.trim(),
    gender: form.gender,
    tags: form.tags.split(/[、,，]/).flatMap((tag) => tag.trim() || []),
    notes: form.notes.trim(),
  }
  return withoutEmpty(fields, form.filled)
}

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
