import type { OfflineCourse, RegistrationStatus } from '@/business/offline/offlineRecords'
import { isPaid, isTooLateToCancel } from '@/business/offline/visit/seats'

export const registrationStates: Record<
  RegistrationStatus,
  { label: string; tone?: string; tab: string; empty: string }
> = {
  REGISTERED: { label: '待到店', tone: 'brand', tab: '待到店', empty: '暂无待到店的报名' },
  SIGNED_IN: { label: '已到店', tone: 'gold', tab: '已完成', empty: '还没有已完成的课程' },
  CANCELLED: { label: '已取消', tab: '已取消', empty: '没有已取消的报名' },
}

export const formatRegistrationNumber = (id: string) =>
  `报名号 R${id.replaceAll('-', '').slice(0, 10).toUpperCase()}`

export function describeCancelRule(course?: OfflineCourse): string {
  if (isTooLateToCancel(course))
    return isPaid(course) ? '不足24小时 · 请联系驿站协商处理' : '距开课 <24h · 请联系驿站'
  return isPaid(course) ? '可取消预约名额 · 已付款请联系驿站处理' : '距开课 >24h · 可在线取消报名'
}

export const askBeforeCancelling = (course?: OfflineCourse) => ({
  title: '取消报名',
  confirmText: '确定取消',
  isDangerous: true,
  message: isPaid(course)
    ? '确定取消本次预约？本操作只释放名额；平台未代收款，如已向驿站付款请凭付款凭证联系驿站处理。'
    : '确定取消本次报名？取消后名额将释放。',
})
