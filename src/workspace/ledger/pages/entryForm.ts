import { formatDate, readMoney } from '@/core/format'
import { type HandEntry, ledgerPayMethods } from '@/workspace/ledger/ledgerEntry'

export const createEntryForm = () => ({
  service: '',
  amount: '',
  clientName: '',
  payMethod: ledgerPayMethods[0],
  date: formatDate(Date.now()),
  note: '',
})

/** Throws what is wrong with it. */
export function readEntryForm(form: ReturnType<typeof createEntryForm>): HandEntry {
  const [service, amount] = [form.service.trim(), readMoney(form.amount)]
  if (!service) throw new Error('请填服务名目')
  if (!amount) throw new Error('请填正确金额')
  return {
    service,
    amount,
    clientName: form.clientName.trim() || undefined,
    payMethod: form.payMethod,
    occurredAt: form.date || undefined,
    note: form.note.trim() || undefined,
  }
}
