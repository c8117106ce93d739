import { confirm } from '@/platform/dialogs'
import { fetchManagedCircle } from './manageApi'

/** Asks before somebody is put out of a circle. Where members pay, the owner gives back what is left of the fee. */
export async function confirmRemoval(circleId: string, title: string, question: string): Promise<boolean> {
  const circle = await fetchManagedCircle(circleId).catch(() => undefined)
  const isPaid = circle && circle.type !== 'FREE'
  const message = question + (isPaid ? '对方剩余的费用将按退款规则从你的收益中退回。' : '')
  return confirm({ title, message, confirmText: '确定', isDangerous: true })
}
