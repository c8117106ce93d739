import { type ClientFields, type CrmClient, mostTags, phonePattern } from '@/workspace/clients/client'

export function toClientForm(client?: CrmClient) {
  const [date = '', time = ''] = client?.birth?.split(/\s+/) ?? []
  return {
    name: client?.name ?? '',
    phone: client?.phone ?? '',
    gender: client?.gender ?? '',
    date,
    time,
    tags: client?.tags?.join(',') ?? '',
    notes: client?.notes ?? '',
  }
}

export type ClientForm = ReturnType<typeof toClientForm>

/** Throws what is wrong with it. */
export function readClientForm(form: ClientForm): ClientFields {
  const [name, phone] = [form.name.trim(), form.phone.trim()]
  if (!name) throw new Error('请填写客户称呼')
  if (phone && !phonePattern.test(phone)) throw new Error('联系电话格式不正确')
  return {
    name,
    phone,
    birth: form.date && `${form.date} ${form.time}`.trim(),
    gender: form.gender,
    tags: form.tags
      .split(/[,，、\s]+/)
      .filter(Boolean)
      .slice(0, mostTags),
    notes: form.notes.trim(),
  }
}
