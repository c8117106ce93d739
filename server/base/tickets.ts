import { Refusal } from './answers'
import { later } from './later'
import { notify } from './notify'
import { readText } from './readBody'
import { daysAgo } from './records'

/** Feedback, a complaint, or a request after a sale. */
export interface Ticket {
  id: string
  userId: string
  type: string
  content: string
  contact: string
  images: string[]
  status: 'pending' | 'processing' | 'resolved'
  reply: string | null
  createdAt: string
}

/** Each with what the platform's people answer. */
export const ticketTypes = [
  {
    id: 'bug',
    label: '功能异常',
    icon: 'wrench',
    reply: '已按你的描述转给技术同事排查。若再次遇到，烦请补充截图与发生的时间。',
  },
  {
    id: 'suggestion',
    label: '功能建议',
    icon: 'lightbulb',
    reply: '建议已记下，会在下一次排期时一并讨论。谢谢你的用心。',
  },
  {
    id: 'content',
    label: '内容勘误',
    icon: 'book-open',
    reply: '已交编辑对照底本复核，确有讹误的会直接改正。一字之师，多谢指正。',
  },
  {
    id: 'payment',
    label: '支付问题',
    icon: 'credit-card',
    reply: '已核对你的付款记录。如有重复扣款或权益未到账，会按原支付渠道处理，请勿再次付款。',
  },
  {
    id: 'complaint',
    label: '投诉',
    icon: 'shield-alert',
    reply: '很抱歉给你带来不便。投诉已受理并通知相关方，专员会在一个工作日内与你核实。',
  },
  {
    id: 'other',
    label: '其他',
    icon: 'help-circle',
    reply: '来信已读，已转给负责的同事。如有补充，随时再写给我们。',
  },
]

/** Is taken up after a minute and answered after two. `isTold` is for those that the list of one's feedback shows. */
export function openTicket(userId: string, body: Record<string, unknown>, isTold = true): Ticket {
  const type = ticketTypes.find(({ id }) => id === body.type) ?? ticketTypes.at(-1)!
  const content = readText(body.content)
  const images = Array.isArray(body.images) ? body.images.map(readText) : []
  if (!content) throw new Refusal('请填写反馈内容')
  if (content.length > 500 || images.length > 4) throw new Refusal('描述最多 500 字，图片最多 4 张')
  const id = crypto.randomUUID()
  const ticket: Ticket = {
    id,
    userId,
    type: type.id,
    content,
    contact: readText(body.contact),
    images,
    status: 'pending',
    reply: null,
    createdAt: daysAgo(0),
  }
  later(`受理反馈：${type.label}`, () => {
    if (ticket.status === 'pending') ticket.status = 'processing'
  })
  later(
    `回复反馈：${type.label}`,
    () => {
      Object.assign(ticket, { status: 'resolved', reply: type.reply })
      if (isTold)
        notify(userId, {
          type: 'SYSTEM',
          title: '你的反馈有了回复',
          content: type.reply,
          targetType: 'FEEDBACK',
          targetId: id,
        })
    },
    120_000,
  )
  return ticket
}
