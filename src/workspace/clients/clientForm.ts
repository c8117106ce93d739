import { reviseForm } from '@/core/page/reviseForm'
import { type ClientFields, type CrmClient, mostTags, phonePattern, readBirth } from './client'
import { crmApi } from './crmApi'

export function toClientForm(client?: CrmClient) {
  return {
    name: client?.name ?? '',
    phone: client?.phone ?? '',
    gender: client?.gender ?? '',
    birth: client?.birth ?? '',
    birthPlace: client?.birthPlace ?? '',
    tags: client?.tags?.join('、') ?? '',
    notes: client?.notes ?? '',
  }
}

export type ClientForm = ReturnType<typeof toClientForm>

/** Throws what is wrong with it. */
export function readClientForm(form: ClientForm): ClientFields {
  const [name, phone, birth] = [form.name.trim(), form.phone.trim(), form.birth.trim()]
  if (!name) throw new Error('请填写客户称呼')
  if (phone && !phonePattern.test(phone)) throw new Error('联系电话格式不正确')
  if (birth && !readBirth(birth)) throw new Error('生辰格式：1985-07-05 或 1985-07-05 06:12')
  return {
    name,
    phone,
    birth,
    birthPlace: form.birthPlace.trim(),
    gender: form.gender,
    tags: form.tags
      .split(/[,，、\s]+/)
      .filter(Boolean)
      .slice(0, mostTags),
    notes: form.notes.trim(),
  } satisfies Record<keyof ClientFields, unknown>
}

/** Without an id the client is new. `loaded` is the form as it was opened. */
export async function saveClient(
  id: string,
  form: ClientForm & { loaded: ClientForm },
  requestId: string,
): Promise<void> {
  const fields = readClientForm(form)
  if (!id) {
    const filled = Object.entries(fields).filter(([, value]) => value)
    await crmApi.createClient(Object.fromEntries(filled) as unknown as ClientFields, requestId)
    return
  }
  const latest = toClientForm(await crmApi.getClient(id))
  await crmApi.updateClient(id, readClientForm(await reviseForm(form, form.loaded, latest)))
}
