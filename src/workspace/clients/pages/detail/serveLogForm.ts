import { readMoney } from '@/core/format'

export const createServeLogForm = () => ({ type: 'consult', amount: '', summary: '' })

/** Throws what is wrong with it. */
export function readServeLogForm(form: ReturnType<typeof createServeLogForm>) {
  const [summary, amount] = [form.summary.trim(), readMoney(form.amount)]
  if (!summary) throw new Error('请填写服务摘要')
  if (form.amount.trim() && amount === undefined) throw new Error('金额格式不正确')
  return { type: form.type, amount, summary }
}
