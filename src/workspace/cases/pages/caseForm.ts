import { formatDate, readMoney } from '@/core/format'
import { type CaseFields, dayOfCase, type PractitionerCase } from '@/workspace/cases/practitionerCase'

export const toCaseForm = (known?: PractitionerCase) => ({
  id: known?.id ?? '',
  reportId: known?.reportId ?? '',
  title: known?.title ?? '',
  clientName: known?.clientName ?? '',
  category: known?.category || 'bazi',
  summary: known?.summary ?? '',
  tags: known?.tags?.join('，') ?? '',
  fee: String(known?.fee ?? ''),
  date: (known && dayOfCase(known)) || formatDate(Date.now()),
})

/** Throws what is wrong with it. */
export function readCaseForm(form: ReturnType<typeof toCaseForm>): CaseFields {
  const title = form.title.trim()
  const fee = readMoney(form.fee.trim() || '0')
  if (!title) throw new Error('请填案例标题')
  if (fee === undefined) throw new Error('请填正确金额')
  return {
    reportId: (!form.id && form.reportId) || undefined,
    title,
    clientName: form.clientName.trim() || undefined,
    category: form.category,
    summary: form.summary.trim() || undefined,
    tags: form.tags.split(/[,，]/).flatMap((tag) => tag.trim() || []),
    fee,
    occurredAt: form.date,
  }
}
