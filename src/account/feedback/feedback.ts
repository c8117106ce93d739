import { formatPartnerDate } from '@/core/format'

export interface FeedbackType {
  id: string
  label: string
  icon: string
}

/** What the person fills in. */
export interface FeedbackForm {
  type: string
  content: string
  contact?: string
  images: string[]
}

export interface ServerTicket {
  id: string
  type: string
  content: string
  status: string
  reply: string | null
  createdAt: string
}

export interface FeedbackTicket extends Omit<ServerTicket, 'createdAt'> {
  title: string
  time: string
}

export function normalizeFeedbackTicket(given: Partial<ServerTicket>): FeedbackTicket {
  const content = given.content ?? ''
  const firstLine = [...content.split(/\r?\n/)[0]]
  return {
    id: given.id ?? '',
    type: given.type || 'other',
    title: firstLine.length > 20 ? `${firstLine.slice(0, 20).join('')}…` : firstLine.join('') || '反馈',
    content,
    time: formatPartnerDate(given.createdAt),
    status: given.status || 'pending',
    reply: given.reply ?? null,
  }
}

export const feedbackStatusStyles: Readonly<Record<string, { label: string; tone: string }>> = {
  pending: { label: '待处理', tone: 'gold' },
  processing: { label: '处理中', tone: 'info' },
  resolved: { label: '已解决', tone: 'success' },
}
